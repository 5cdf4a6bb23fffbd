import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import { getExistingPushInstallationId } from '@/core/installation';
import { persist } from '@/core/api/persist';
import type { OneTimeKeys } from '@/native/olm/types';

import { MESSAGE_DEVICE_CAPABILITIES } from '../protocol/labels';
import { assertCurrentMessageState } from '../runtime/current';
import { e2eeApiErrorCode, e2eeApiErrorDetail, MessageE2eeError } from '../runtime/errors';
import type { MessageE2eeState } from '../runtime/types';
import { rotateMessageDeviceId } from './deviceId';
import { ONE_TIME_KEY_BATCH } from './engine';
import { registrations, repairs } from './flights';

export const MESSAGE_E2EE_DEVICE_OWNERSHIP_CODE = 'device_id_owned_by_another_account';

/** With fewer keys left at the server, others might soon find none to write to this device. */
const FEW_ONE_TIME_KEYS = 12;

/** Repeated, it changes nothing. */
async function send(state: MessageE2eeState, pushInstallationId: string | null, oneTimeKeys: OneTimeKeys) {
  // A slow phone takes its time to prepare a device. Somebody else may have signed in, who would get it.
  assertCurrentMessageState(state);
  const body = {
    deviceId: state.deviceId,
    installationId: state.installationId,
    platform: 'android',
    capabilities: MESSAGE_DEVICE_CAPABILITIES,
    identityKey: state.identityKey,
    signingKey: state.signingKey,
    notificationPublicKey: state.notificationPublicKey,
    pushInstallationId: pushInstallationId ?? undefined,
    oneTimeKeys,
  };
  return (await persist(() => client.post('/api/messages/e2ee/devices/', body))).data;
}

function takeAnswer(state: MessageE2eeState, answer: unknown): void {
  const { flag, number, text } = read(answer);
  state.pendingRecoveryApproval = flag('pendingRecoveryApproval');
  state.approvalChallenge = text('approvalChallenge');
  state.sessionGeneration = number('sessionGeneration', state.sessionGeneration);
  state.leaseExpiresAt = text('leaseExpiresAt', state.leaseExpiresAt);
}

function registrationError(error: unknown): MessageE2eeError {
  const detail = e2eeApiErrorDetail(error, 'Could not register this encrypted-messaging device.');
  const isOwned = detail === 'This device belongs to another account.';
  const code = e2eeApiErrorCode(error) || (isOwned ? MESSAGE_E2EE_DEVICE_OWNERSHIP_CODE : 'device_registration_failed');
  return new MessageE2eeError(detail, code, undefined, error);
}

async function register(state: MessageE2eeState): Promise<unknown> {
  const oneTimeKeys = await state.olm.getUnpublishedOneTimeKeys();
  const pushInstallationId = await getExistingPushInstallationId();
  let answer: unknown;
  try {
    answer = await send(state, pushInstallationId, oneTimeKeys);
  } catch (error) {
    const failure = registrationError(error);
    if (failure.code !== MESSAGE_E2EE_DEVICE_OWNERSHIP_CODE) throw failure;
    await rotateMessageDeviceId(state);
    answer = await send(state, pushInstallationId, oneTimeKeys);
  }
  takeAnswer(state, answer);
  if (Object.keys(oneTimeKeys).length > 0) await state.olm.markOneTimeKeysPublished(oneTimeKeys);

  const isRunningOut = read(answer).number('oneTimeKeyCount') < FEW_ONE_TIME_KEYS;
  if (state.pendingRecoveryApproval || !isRunningOut) return answer;
  try {
    const more = await state.olm.generateOneTimeKeys(ONE_TIME_KEY_BATCH);
    const last = await send(state, pushInstallationId, more);
    takeAnswer(state, last);
    await state.olm.markOneTimeKeysPublished(more);
    return last;
  } catch {
    // The device is registered; the next registration brings these keys.
    return answer;
  }
}

/**
 * Tells the server about this device and fills its stock of one-time keys. Waits for a session repair, which ends with a
 * registration of its own: that one is `forced`.
 */
export function registerDevice(state: MessageE2eeState, forced = false): Promise<unknown> {
  const repair = forced ? undefined : repairs.get(state.userId);
  if (repair) return repair.then(() => registerDevice(state));
  return registrations.share(state.userId, () => register(state));
}
