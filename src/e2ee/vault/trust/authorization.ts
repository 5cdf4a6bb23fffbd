// Every change of a vault is signed by the device that makes it, and by the vault itself where that is open.
import { labels } from '../../protocol/labels';
import {
  messageRecoveryAuthorization,
  type RecoveryAction,
  type RecoveryVaultPayload,
} from '../../protocol/vaultTexts';
import { MessageE2eeError } from '../../runtime/errors';
import type { MessageE2eeState } from '../../runtime/types';
import { signMessageRecoveryDeviceApproval } from '../keys/bundle';
import type { VaultSecrets } from '../keys/vault';
import type { RecoveryVaultRecord } from '../records';

interface Options {
  /** The open vault that is changed: its signature leads other devices from the old one to the new one. */
  currentLocal?: Pick<VaultSecrets, 'bundle'>;
  /** Both only for "reset_retire". */
  targetDeviceId?: string;
  operationId?: string;
}

export type SignedVaultRequest = RecoveryVaultPayload & {
  revision?: number;
  creatorDeviceId: string;
  creatorSignature: string;
  vaultTransitionSignature?: string;
  targetDeviceId?: string;
  operationId?: string;
};

/** What the server is asked for; `current` is the vault that is changed or replaced. */
export async function authorizedRecoveryRequest(
  state: Pick<MessageE2eeState, 'userId' | 'deviceId' | 'olm'>,
  action: RecoveryAction,
  payload: RecoveryVaultPayload,
  current?: Pick<RecoveryVaultRecord, 'vaultId' | 'revision'>,
  { currentLocal, targetDeviceId, operationId }: Options = {},
): Promise<SignedVaultRequest> {
  const authorization = messageRecoveryAuthorization({
    action,
    userId: state.userId,
    currentVaultId: current?.vaultId,
    currentRevision: current?.revision,
    payload,
    targetDeviceId,
    operationId,
  });
  const { suite, approvalSigningKey, recoveryPublicKey, encryptedPrivateKey, privateKeyNonce, credentials } = payload;
  return {
    suite,
    approvalSigningKey,
    recoveryPublicKey,
    encryptedPrivateKey,
    privateKeyNonce,
    ...(current && { revision: current.revision }),
    credentials,
    creatorDeviceId: state.deviceId,
    creatorSignature: await state.olm.sign(authorization),
    ...(currentLocal?.bundle.approvalSigningSeed && {
      vaultTransitionSignature: signMessageRecoveryDeviceApproval(currentLocal.bundle, authorization),
    }),
    ...(action === 'reset_retire' && { targetDeviceId, operationId: operationId?.toLowerCase() }),
  };
}

const ACTIONS: readonly string[] = ['setup', 'update', 'reset', 'reset_retire'] satisfies RecoveryAction[];

interface AuthorizationParts {
  action: RecoveryAction;
  userId: number;
  currentVaultId: string | null;
  currentRevision: number;
  targetDeviceId?: string;
  operationId?: string;
}

/** Undefined for a text that isn't made like one. */
export function authorizationParts(text: string): AuthorizationParts | undefined {
  const fields = text.split(':');
  const [label, action, userId, vaultId, revision, , targetDeviceId, operationId] = fields;
  if (label !== labels.recoveryIdentity || fields.length !== (action === 'reset_retire' ? 8 : 6)) return undefined;
  return {
    action: action as RecoveryAction,
    userId: Number(userId),
    currentVaultId: vaultId === 'none' ? null : vaultId!,
    currentRevision: Number(revision),
    ...(action === 'reset_retire' && { targetDeviceId, operationId }),
  };
}

const refusal = (problem: string) =>
  new MessageE2eeError(`Encrypted recovery ${problem}.`, 'message_recovery_attestation_invalid');

/** Rejects when a vault isn't what the device that made it has signed. Vaults from before these signatures have none. */
export async function validateRecoveryAuthorization(
  { userId, olm }: Pick<MessageE2eeState, 'userId' | 'olm'>,
  record: RecoveryVaultRecord | null,
): Promise<void> {
  if (!record) return;
  const { creatorDeviceId, creatorSigningKey, creatorSignature, creatorAuthorization } = record;
  const attestation = [creatorDeviceId, creatorSigningKey, creatorSignature, creatorAuthorization];
  if (!attestation.some(Boolean)) return;
  if (!attestation.every(Boolean)) throw refusal('attestation is incomplete');

  const parts = authorizationParts(creatorAuthorization);
  if (!parts) throw refusal('attestation is invalid');
  if (!ACTIONS.includes(parts.action) || parts.userId !== userId || !Number.isFinite(parts.currentRevision)) {
    throw refusal('attestation is for another account');
  }
  if (messageRecoveryAuthorization({ ...parts, payload: record }) !== creatorAuthorization) {
    throw refusal('data was modified');
  }
  await olm.verify(creatorSigningKey, creatorAuthorization, creatorSignature).catch(() => {
    throw refusal('signature is invalid');
  });
}
