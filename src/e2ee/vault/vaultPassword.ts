import { STRONG_PASSPHRASE_KIND } from '../protocol/labels';
import type { RecoveryCredential, RecoveryVaultPayload } from '../protocol/vaultTexts';
import type { MessageE2eeState } from '../runtime/types';
import type { VaultSecrets } from './keys/vault';
import { saveLocalRecoveryVault } from './localVault';
import type { RecoveryVaultRecord } from './records';
import { changeVault } from './serverVault';
import { authorizedRecoveryRequest } from './trust/authorization';

type Credentials = Pick<RecoveryVaultPayload, 'credentials'>;

export const passwordOf = ({ credentials }: Credentials): RecoveryCredential | undefined =>
  credentials.find(({ kind }) => kind === STRONG_PASSPHRASE_KIND);

/** The vault stays as it is otherwise: its keys, its code. */
export const withPassword = <Vault extends Credentials>(vault: Vault, password: RecoveryCredential): Vault => ({
  ...vault,
  credentials: [password, ...vault.credentials.filter(({ kind }) => kind !== STRONG_PASSPHRASE_KIND)],
});

/** Gives a vault that is open here another password, and the vault as the server has it then. */
export async function changeVaultPassword(
  state: MessageE2eeState,
  record: RecoveryVaultRecord,
  unlocked: VaultSecrets,
  password: RecoveryCredential,
): Promise<RecoveryVaultRecord> {
  const payload = withPassword(record, password);
  const request = await authorizedRecoveryRequest(state, 'update', payload, record, { currentLocal: unlocked });
  const changed = await changeVault(state, 'update', request);
  await saveLocalRecoveryVault(state, changed, unlocked);
  return changed;
}
