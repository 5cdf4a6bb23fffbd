import { getOrCreateInstallationId, messageE2eeDeviceIdKey, scopedMessageE2eeDeviceIdKey } from '@/core/installation';
import { deleteStoredToken } from '@/core/session/tokens';
import { files } from '@/native/files';
import { keyValue } from '@/native/keyValue';

import { MEDIA_FOLDER } from '../messages/mediaFolder';
import { removePersistedMessageOlmEngine } from './engineRemoval';
import { forgetNotificationUser, notificationUser } from './secrets';
import * as names from './storageKeys';

/** In the key-value store, each followed by the user id. */
const OF_USER = [
  names.LEGACY_ACCOUNT,
  names.LEGACY_SESSIONS,
  names.SESSION_REPAIR,
  names.COMPLETED_REPAIR,
  names.RECOVERY_UNLOCKED,
  names.RECOVERY_TRUST_ANCHOR,
  names.RECOVERY_PREPARED_SETUP,
  names.RECOVERY_PREPARED_ROTATION,
  names.RECOVERY_UNSAVED_CODE,
  names.RECOVERY_DEVICE_LINK,
  // Messages that wait to be sent.
  '@kavel-message-outbox-v2:',
  '@kavel-message-outbox-pending-v1:',
  // That they came past the recovery gate.
  '@kavel-message-gate-passed-v1:',
];
/** The same, for names that go on after it. */
const OF_USER_AND_MORE = [
  names.NAMED_DEVICES,
  names.SAFETY_SEEN,
  names.SAFETY_VERIFIED,
  names.RECOVERY_BACKFILL_CURSOR,
  names.RECOVERY_BACKFILL_INCOMPLETE,
  // Messages that a page had not stored when it closed.
  '@kavel-message-outbox-aside-v1:',
  // What is being written.
  '@kavel-message-draft-v1:',
];
const MESSAGE_ID = /^[0-9a-f]{8}-[0-9a-f-]{27}$/i;

/** Nothing stands between the user's id and the message's, so user 1 must not take what is user 12's. */
async function contentKeysOf(userId: number): Promise<string[]> {
  const prefix = names.keyFor(names.CONTENT_KEY, userId);
  return (await keyValue.listNames(prefix)).filter((name) => MESSAGE_ID.test(name.slice(prefix.length)));
}

/** Removes all that message encryption keeps of the user on this installation. Nothing goes when the engine's part can't. */
export async function wipeMessageE2eeUserStorage(userId: number): Promise<void> {
  const installationId = await getOrCreateInstallationId();
  await removePersistedMessageOlmEngine(names.nativeOlmAccountId(userId, installationId), userId);

  const secrets = [
    names.keyFor(names.PICKLE_KEY, userId),
    names.keyFor(names.SELF_KEY, userId),
    names.keyFor(names.NOTIFICATION_KEY, userId),
    messageE2eeDeviceIdKey(userId),
    scopedMessageE2eeDeviceIdKey(userId, installationId),
  ];
  const further = OF_USER_AND_MORE.map((prefix) => keyValue.listNames(`${names.keyFor(prefix, userId)}:`));
  await keyValue.removeItems([
    ...secrets,
    ...OF_USER.map((prefix) => names.keyFor(prefix, userId)),
    ...(await Promise.all([...further, contentKeysOf(userId)])).flat(),
  ]);
  for (const name of secrets) await deleteStoredToken(name);
  if ((await notificationUser()) === userId) await forgetNotificationUser();
  await files.delete(MEDIA_FOLDER);
}
