import type { MessageOlmEngine } from '../device/engine';
import type { RecoveryVaultBundle } from '../protocol';

/** The recovery vault that this device accepted last: a changed one has to descend from it. */
export interface RecoveryTrustAnchor {
  vaultId: string;
  epoch: number;
  revision: number;
  recoveryPublicKey: string;
  approvalSigningKey: string;
  fingerprint: string;
}

/** A recovery vault with its private keys, as this device keeps it sealed. */
export interface UnlockedRecoveryVault extends RecoveryTrustAnchor {
  /** Base64 of 32 bytes. */
  vaultKey: string;
  bundle: RecoveryVaultBundle;
}

/** The signed-in user's messaging device on this installation, ready for use. */
export interface MessageE2eeState {
  /** Tells this preparation from those before and after it; see `assertCurrentMessageState`. */
  readonly generation: number;
  readonly userId: number;
  readonly installationId: string;
  deviceId: string;
  /** Seals what the device keeps for itself. */
  readonly selfKey: Uint8Array;
  readonly notificationSecretKey: Uint8Array;
  readonly notificationPublicKey: string;
  olm: MessageOlmEngine;
  identityKey: string;
  signingKey: string;
  sessionGeneration: number;
  leaseExpiresAt: string;
  /** True while the user's recovery vault or another device has yet to let this one in. */
  pendingRecoveryApproval: boolean;
  /** What the vault signs to let it in. */
  approvalChallenge: string;
  /** What `unlockedRecoveryVault` has found. */
  recoveryUnlocked: UnlockedRecoveryVault | null | undefined;
}
