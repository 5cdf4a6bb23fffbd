/*
 * Reports how a user's recovery vault stands, after carrying on with whatever was left unfinished.
 * Inside one `inVault` call, `getMessageRecoveryStatus` resumes a pending device link, fetches the
 * vault, finishes a prepared one and then tries to open it locally. From the fetch on, the record
 * that one step returns goes into the next. The answer is built last, so its epoch, revision and
 * credentials are those after all these steps.
 */
import { RECOVERY_CODE_KIND, STRONG_PASSPHRASE_KIND } from '../protocol/labels';
import type { MessageE2eeState } from '../runtime/types';
import { activatePendingRecoveryDevice, ensureRecoveryApprovalMaterial } from './deviceApproval';
import { hasPendingDeviceLink, resumePendingDeviceLink } from './pendingLink';
import { inVault } from './inVault';
import { fingerprintOf, localVaultOf, saveLocalRecoveryVault } from './localVault';
import { finishPreparedVault } from './preparedVaults';
import type { RecoveryVaultRecord } from './records';
import { fetchVaultAllowingReanchor } from './serverVault';
import type { MessageRecoveryStatus } from './types';

const withoutVault = (state: MessageE2eeState): MessageRecoveryStatus => ({
  state: 'setup_required',
  enabled: false,
  epoch: 0,
  revision: 0,
  fingerprint: '',
  hasPassphrase: false,
  hasRecoveryCode: false,
  pendingRecoveryCode: '',
  pendingDeviceApproval: state.pendingRecoveryApproval,
});

/** Brings the vault that is open here up to date. Null when it isn't. */
async function refreshLocalVault(
  state: MessageE2eeState,
  found: RecoveryVaultRecord,
): Promise<RecoveryVaultRecord | null> {
  const local = await localVaultOf(state, found);
  if (!local) return null;
  // The record and secrets that come back from here, not `found` and `local`, are saved, used for
  // the approval and returned. The status therefore reports the same revision that was stored.
  const { record, unlocked } = await ensureRecoveryApprovalMaterial(state, found, local);
  await saveLocalRecoveryVault(state, record, unlocked);
  if (!(await hasPendingDeviceLink(state))) await activatePendingRecoveryDevice(state, record, unlocked);
  return record;
}

/** Also finishes what was broken off: a device link, a new vault, the approval of this device. */
export const getMessageRecoveryStatus = (userId: number): Promise<MessageRecoveryStatus> =>
  inVault(userId, async (state) => {
    await resumePendingDeviceLink(state);
    const active = await fetchVaultAllowingReanchor(state);
    if (!active) return withoutVault(state);

    const { record: found, recoveryCode } = await finishPreparedVault(state, active);
    const open = await refreshLocalVault(state, found);
    // A vault that can't be opened here is still reported, as "locked". The credential flags come
    // from the record, so they need no open vault.
    const record = open ?? found;
    const has = (kind: string) => record.credentials.some((credential) => credential.kind === kind);
    return {
      state: open ? 'unlocked' : 'locked',
      enabled: true,
      epoch: record.epoch,
      revision: record.revision,
      fingerprint: fingerprintOf(userId, record),
      hasPassphrase: has(STRONG_PASSPHRASE_KIND),
      hasRecoveryCode: has(RECOVERY_CODE_KIND),
      pendingRecoveryCode: recoveryCode,
      pendingDeviceApproval: state.pendingRecoveryApproval,
    };
  });
