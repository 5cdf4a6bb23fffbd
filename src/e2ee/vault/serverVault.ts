// The vault at the server. Whatever comes from there is checked before anybody sees it.
import { MessageE2eeError } from '../runtime/errors';
import { recoveryGet, recoveryPost, recoveryPut } from '../runtime/requests';
import type { MessageE2eeState } from '../runtime/types';
import { recoveryRecordFromResponse, type RecoveryVaultRecord } from './records';
import { validateRecoveryAuthorization, type SignedVaultRequest } from './trust/authorization';
import { validateRecoveryPin, validateRecoveryPinAllowingReanchor } from './trust/pin';

const RECOVERY = '/api/messages/e2ee/recovery/';

/** As it is signed, and not yet compared with the pin. Null when the user has none. */
export async function fetchSignedVault(state: MessageE2eeState): Promise<RecoveryVaultRecord | null> {
  const record = recoveryRecordFromResponse((await recoveryGet(RECOVERY)).data);
  await validateRecoveryAuthorization(state, record);
  return record;
}

/** Rejects a vault that the user would have to confirm first. */
export async function fetchPinnedVault(state: MessageE2eeState): Promise<RecoveryVaultRecord | null> {
  const record = await fetchSignedVault(state);
  await validateRecoveryPin(state, record);
  return record;
}

/** For showing the vault, and for what opens it with something that proves it. */
export async function fetchVaultAllowingReanchor(state: MessageE2eeState): Promise<RecoveryVaultRecord | null> {
  const record = await fetchSignedVault(state);
  await validateRecoveryPinAllowingReanchor(state, record);
  return record;
}

const ways = {
  setup: (request: SignedVaultRequest) => recoveryPost(RECOVERY, request),
  update: (request: SignedVaultRequest) => recoveryPut(RECOVERY, request),
  reset: (request: SignedVaultRequest) => recoveryPost(`${RECOVERY}reset/`, request),
  reset_retire: (request: SignedVaultRequest) => recoveryPost(`${RECOVERY}reset-and-retire/`, request),
};

/** The vault as the server has it afterwards. */
export async function changeVault(
  state: MessageE2eeState,
  action: keyof typeof ways,
  request: SignedVaultRequest,
): Promise<RecoveryVaultRecord> {
  const record = recoveryRecordFromResponse((await ways[action](request)).data);
  if (!record) {
    const message = 'Encrypted message recovery could not finish. Try again.';
    throw new MessageE2eeError(message, 'message_recovery_request_failed');
  }
  await validateRecoveryAuthorization(state, record);
  // Of two first vaults the server keeps one, which need not be ours.
  if (action !== 'setup') await validateRecoveryPin(state, record);
  return record;
}
