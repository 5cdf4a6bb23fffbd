import { fromBase64 } from '../../protocol/bytes';
import { MessageE2eeError } from '../../runtime/errors';
import { inVault } from '../inVault';
import { encryptRecoveryVaultBundle } from '../keys/bundle';
import { localVaultOf, saveLocalRecoveryVault } from '../localVault';
import { changeVault, fetchPinnedVault } from '../serverVault';
import { authorizedRecoveryRequest } from '../trust/authorization';

/** Once the whole history opens with the vault's present key, the earlier ones are only a risk. */
export const pruneRecoveryKeyringAfterBackfill = (userId: number, epoch: number): Promise<void> =>
  inVault(userId, async (state) => {
    const record = await fetchPinnedVault(state);
    const local = record && (await localVaultOf(state, record));
    // A vault that came meanwhile has a history of its own to bring up to date.
    if (!local || local.epoch !== epoch || local.bundle.keys.length < 2) return;
    const { recoveryPublicKey } = record;
    const current = local.bundle.keys.find(({ publicKey }) => publicKey === recoveryPublicKey);
    if (!current) {
      throw new MessageE2eeError('The active recovery private key is unavailable.', 'message_recovery_key_missing');
    }
    const { vaultKey } = local;
    const bundle = { ...local.bundle, keys: [current] };
    const sealed = encryptRecoveryVaultBundle(userId, recoveryPublicKey, fromBase64(vaultKey), bundle);
    const payload = { ...record, encryptedPrivateKey: sealed.ciphertext, privateKeyNonce: sealed.nonce };
    const request = await authorizedRecoveryRequest(state, 'update', payload, record, { currentLocal: local });
    await saveLocalRecoveryVault(state, await changeVault(state, 'update', request), { vaultKey, bundle });
  });
