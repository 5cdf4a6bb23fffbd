// What is signed about a change of a recovery vault, and how a vault shows itself to people.
import { canonicalJson, digestOf } from './canonicalJson';
import { labels } from './labels';

/** One wrapping of the vault key: under the recovery password, or under the recovery code. */
export interface RecoveryCredential {
  kind: string;
  kdfAlgorithm: string;
  kdfSalt: string;
  kdfParams: Record<string, unknown>;
  wrappedVaultKey: string;
  wrapNonce: string;
}

/** What everybody may know of a vault. */
export interface RecoveryVaultPayload {
  suite: string;
  /** Empty in vaults that were made before approval keys existed. */
  approvalSigningKey: string;
  recoveryPublicKey: string;
  encryptedPrivateKey: string;
  privateKeyNonce: string;
  credentials: RecoveryCredential[];
}

export type RecoveryAction = 'setup' | 'update' | 'reset' | 'reset_retire';

export interface RecoveryChange {
  action: RecoveryAction;
  userId: number;
  /** The vault that is changed or replaced; nothing for the first one. */
  currentVaultId?: string | null;
  currentRevision?: number | null;
  /** As it is afterwards. */
  payload: RecoveryVaultPayload;
  /** Both only for "reset_retire". */
  targetDeviceId?: string | null;
  operationId?: string | null;
}

/** The same for any order of the credentials, and whatever else the given record holds. */
export function recoveryPayloadDigest(payload: RecoveryVaultPayload): string {
  const { approvalSigningKey, encryptedPrivateKey, privateKeyNonce, recoveryPublicKey, suite } = payload;
  const credentials = payload.credentials
    .map(({ kdfAlgorithm, kdfParams, kdfSalt, kind, wrapNonce, wrappedVaultKey }) => {
      return { kdfAlgorithm, kdfParams, kdfSalt, kind, wrapNonce, wrappedVaultKey };
    })
    .sort((a, b) => (a.kind < b.kind ? -1 : a.kind > b.kind ? 1 : 0));
  return digestOf(
    canonicalJson({ approvalSigningKey, credentials, encryptedPrivateKey, privateKeyNonce, recoveryPublicKey, suite }),
  );
}

/** What the device that changes a vault signs, and the vault's own approval key with it. */
export function messageRecoveryAuthorization(change: RecoveryChange): string {
  const fields = [
    labels.recoveryIdentity,
    change.action,
    change.userId,
    change.currentVaultId || 'none',
    change.currentRevision ?? 0,
    recoveryPayloadDigest(change.payload),
  ];
  if (change.action === 'reset_retire') {
    fields.push(change.targetDeviceId ?? '', (change.operationId ?? '').toLowerCase());
  }
  return fields.join(':');
}

export interface PublishedVault {
  userId: number;
  epoch: number;
  recoveryPublicKey: string;
}

/** Twelve groups of five digits, for people to compare. */
export const digitGroups = (digest: string): string =>
  (digest.toUpperCase().match(/.{5}/g) ?? []).slice(0, 12).join(' ');

const nameOfVault = (vault: PublishedVault) => [vault.userId, vault.epoch, vault.recoveryPublicKey].join(':');

export const recoveryFingerprint = (userId: number, epoch: number, recoveryPublicKey: string): string =>
  digitGroups(digestOf(`${labels.vaultFingerprint}:${nameOfVault({ userId, epoch, recoveryPublicKey })}`));

/** The part that a conversation's recovery vaults have in its safety number. */
export const recoverySafetyFingerprint = (vaults: readonly PublishedVault[]): string =>
  digitGroups(digestOf(`${labels.recoverySafety}:${vaults.map(nameOfVault).sort().join('|')}`));

export interface PublishedDevice {
  userId: number;
  deviceId: string;
  identityKey: string;
  signingKey: string;
}

/** Changes with every device and vault of the conversation; the safety number is what `digitGroups` makes of it. */
export function conversationFingerprint(
  conversationId: string,
  devices: readonly PublishedDevice[],
  vaults: readonly PublishedVault[],
): string {
  const lines = devices.map((one) => [one.userId, one.deviceId, one.identityKey, one.signingKey].join(':')).sort();
  const recovery = recoverySafetyFingerprint(vaults);
  return digestOf([labels.conversationSafety, conversationId, lines.join('|'), recovery].join(':'));
}
