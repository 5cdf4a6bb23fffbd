import { client } from '@/core/api/client';

import { deviceRetirementText } from '../protocol/deviceTexts';
import { deactivateMessageE2eeMemory } from '../runtime/current';
import { stateFor } from '../runtime/prepare';
import { wipeMessageE2eeUserStorage } from './wipe';

/** This device stops being one of the user's, for good. */
export async function retireCurrentMessageDevice(userId: number): Promise<void> {
  const state = await stateFor(userId);
  const deviceSignature = await state.olm.sign(deviceRetirementText(state));
  await client.post(`/api/messages/e2ee/devices/${encodeURIComponent(state.deviceId)}/retire-self/`, {
    installationId: state.installationId,
    deviceSignature,
  });
}

export interface LogoutOptions {
  revokeDevice: boolean;
  wipeLocal: boolean;
}

/** Ends the user's session. Without `wipeLocal` the next one goes on with the same device and keys. */
export async function logoutMessageE2eeUser(userId: number, options: LogoutOptions): Promise<void> {
  if (!userId) return;
  if (options.revokeDevice) await retireCurrentMessageDevice(userId);
  const closed = deactivateMessageE2eeMemory();
  if (options.wipeLocal) {
    await closed;
    await wipeMessageE2eeUserStorage(userId);
  } else {
    closed.catch(() => {});
  }
}
