// What the new device keeps of its request until it is let in, sealed. `vault/pendingLink.ts` forgets it.
import { readSealedRecoveryLocal, writeSealedRecoveryLocal } from '../device/sealing';
import { RECOVERY_DEVICE_LINK } from '../device/storageKeys';
import { assertCurrentMessageState } from '../runtime/current';
import type { MessageE2eeState } from '../runtime/types';

export interface PendingMessageDeviceLink {
  version: 1;
  requestId: string;
  /** Opens the package that comes with the approval: without it the request is worth nothing. */
  requesterPrivateKey: string;
  requesterPublicKey: string;
  requestAuthorization: string;
  requestSignature: string;
  createdAt: string;
  /** Once signed, it is always sent as it is. */
  completion?: { authorization: string; completionSignature: string; deviceSignature: string };
}

export const readPendingLink = (state: MessageE2eeState): Promise<PendingMessageDeviceLink | null> =>
  readSealedRecoveryLocal<PendingMessageDeviceLink>(state, RECOVERY_DEVICE_LINK, 'unlocked');

export async function savePendingLink(state: MessageE2eeState, link: PendingMessageDeviceLink): Promise<void> {
  assertCurrentMessageState(state);
  await writeSealedRecoveryLocal(state, RECOVERY_DEVICE_LINK, 'unlocked', link);
}
