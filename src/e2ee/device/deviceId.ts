/*
 * Finds or replaces the id that stands for this installation in a user's encrypted messages. The
 * search goes from the id stored for this user and installation, to the one stored for the user
 * alone, to the push registration's id, and ends with a random one. What it finds is stored under
 * the first of these keys, so later calls stop there without asking the server. A rotation
 * overwrites that same key and brings the running state in line with it.
 */
import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import {
  getOrCreateInstallationId,
  messageE2eeDeviceIdKey,
  PUSH_INSTALLATION,
  scopedMessageE2eeDeviceIdKey,
  secureRandomUuid,
} from '@/core/installation';
import { readStoredToken, setStoredToken } from '@/core/session/tokens';
import { keyValue } from '@/native/keyValue';

import { tellOtherTabs } from '../runtime/current';
import { passOn } from '../runtime/errors';
import type { MessageE2eeState } from '../runtime/types';
import { keyFor, SESSION_REPAIR } from './storageKeys';

interface KnownIds {
  storedDeviceId?: string | null;
  legacyInstallationId?: string | null;
  registeredDeviceIds: readonly string[];
  generatedDeviceId: string;
}

/**
 * A stored id wins without a look at the server's list; the legacy one must be on it. With legacy
 * id `a`, the list `['a', 'b']` gives `a` as `legacy-owned`, while `['b']` gives the generated id.
 */
export function chooseMessageE2eeDeviceId(known: KnownIds): {
  deviceId: string;
  source: 'stored' | 'legacy-owned' | 'generated';
} {
  if (known.storedDeviceId) return { deviceId: known.storedDeviceId, source: 'stored' };
  const legacyId = known.legacyInstallationId;
  if (legacyId && known.registeredDeviceIds.includes(legacyId)) return { deviceId: legacyId, source: 'legacy-owned' };
  return { deviceId: known.generatedDeviceId, source: 'generated' };
}

async function registeredDeviceIds(): Promise<string[]> {
  try {
    const { data } = await client.get('/api/messages/e2ee/devices/');
    return read(data).list('devices', (device) => read(device).text('deviceId') || null);
  } catch (error) {
    // Throwing keeps the choice open. An empty list instead would look like a legacy id that isn't
    // the user's, and a generated id would be stored for good.
    throw passOn(error, 'device_identity_migration_pending', 'Connect once to verify this encrypted-messaging device.');
  }
}

/** The id under which this installation takes part in the user's messages, chosen when it has none yet. */
export async function resolveMessageDeviceId(userId: number): Promise<string> {
  const storedAs = scopedMessageE2eeDeviceIdKey(userId, await getOrCreateInstallationId());
  const present = await readStoredToken(storedAs);
  if (present) return present;
  const known = await readStoredToken(messageE2eeDeviceIdKey(userId));
  // Earlier versions used the id of the push registration. It may be another user's by now.
  const legacyInstallationId = known ? null : await readStoredToken(PUSH_INSTALLATION);
  // The server is asked just when there is a legacy id to verify, so an installation without one
  // gets its id offline too.
  const { deviceId } = chooseMessageE2eeDeviceId({
    storedDeviceId: known,
    legacyInstallationId,
    registeredDeviceIds: legacyInstallationId ? await registeredDeviceIds() : [],
    generatedDeviceId: secureRandomUuid(),
  });
  await setStoredToken(storedAs, deviceId);
  return deviceId;
}

/** A repair that was under way is for the former id and goes with it. */
export async function rotateMessageDeviceId(state: MessageE2eeState): Promise<void> {
  const deviceId = secureRandomUuid();
  // Stored first: if this fails, the state keeps the former id and the other tabs are told
  // nothing.
  await setStoredToken(scopedMessageE2eeDeviceIdKey(state.userId, state.installationId), deviceId);
  state.deviceId = deviceId;
  tellOtherTabs(state.userId);
  await keyValue.removeItem(keyFor(SESSION_REPAIR, state.userId));
}
