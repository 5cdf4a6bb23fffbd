import { read } from '@/core/api/fields';

import { MESSAGE_RECOVERY_SUITE } from '../protocol/labels';
import type { RecoveryCredential, RecoveryVaultPayload } from '../protocol/vaultTexts';

/** One rotation: how a vault followed another, signed by the one before. */
export interface RecoveryVaultTransition {
  vaultId: string;
  epoch: number;
  approvalSigningKey: string;
  previousVaultId: string;
  previousApprovalSigningKey: string;
  transitionAuthorization: string;
  transitionSignature: string;
  /** The new vault as it was then. */
  canonicalPayload: RecoveryVaultPayload;
}

/** The vault as the server has it. */
export interface RecoveryVaultRecord extends RecoveryVaultPayload {
  vaultId: string;
  /** Rises with every rotation. */
  epoch: number;
  /** Rises with every change. */
  revision: number;
  /** The device that made this revision, and what it signed for. */
  creatorDeviceId: string;
  creatorSigningKey: string;
  creatorSignature: string;
  creatorAuthorization: string;
  /** Oldest first. */
  transitionChain: RecoveryVaultTransition[];
  /** The server no longer has the whole way from earlier vaults. */
  reanchorRequired: boolean;
}

function toCredential(answer: object): RecoveryCredential {
  const { text, value } = read(answer);
  return {
    kind: text('kind'),
    kdfAlgorithm: text('kdfAlgorithm'),
    kdfSalt: text('kdfSalt'),
    kdfParams: Object(value('kdfParams')) as Record<string, unknown>,
    wrappedVaultKey: text('wrappedVaultKey'),
    wrapNonce: text('wrapNonce'),
  };
}

function toPayload(answer: unknown): RecoveryVaultPayload {
  const { text, list } = read(answer);
  return {
    suite: text('suite', MESSAGE_RECOVERY_SUITE),
    approvalSigningKey: text('approvalSigningKey'),
    recoveryPublicKey: text('recoveryPublicKey'),
    encryptedPrivateKey: text('encryptedPrivateKey'),
    privateKeyNonce: text('privateKeyNonce'),
    credentials: list('credentials', toCredential),
  };
}

function vaultIdOf(answer: unknown): string {
  const { text } = read(answer);
  return text('id') || text('vaultId');
}

function toTransition(answer: object): RecoveryVaultTransition {
  const { text, number, value } = read(answer);
  return {
    vaultId: vaultIdOf(answer),
    epoch: number('epoch'),
    approvalSigningKey: text('approvalSigningKey'),
    previousVaultId: text('previousVaultId'),
    previousApprovalSigningKey: text('previousApprovalSigningKey'),
    transitionAuthorization: text('transitionAuthorization'),
    transitionSignature: text('transitionSignature'),
    canonicalPayload: toPayload(value('canonicalPayload')),
  };
}

/** Null when the user has no vault. */
export function recoveryRecordFromResponse(answer: unknown): RecoveryVaultRecord | null {
  const outer = read(answer);
  const vault = outer.value('vault') ?? answer;
  const { text, number, list } = read(vault);
  const record = {
    ...toPayload(vault),
    vaultId: vaultIdOf(vault),
    epoch: number('epoch'),
    revision: number('revision'),
    creatorDeviceId: text('creatorDeviceId'),
    creatorSigningKey: text('creatorSigningKey'),
    creatorSignature: text('creatorSignature'),
    creatorAuthorization: text('creatorAuthorization'),
    transitionChain: (outer.value('transitionChain') ? outer.list : list)('transitionChain', toTransition),
    reanchorRequired: outer.flag('reanchorRequired'),
  };
  const isVault = outer.flag('enabled', true) && record.epoch > 0 && record.recoveryPublicKey !== '';
  return isVault ? record : null;
}
