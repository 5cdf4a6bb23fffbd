import type { RECOVERY_CODE_KIND, STRONG_PASSPHRASE_KIND } from '../protocol/labels';

/** How this device stands towards the user's recovery vault. */
export interface MessageRecoveryStatus {
  /** "locked": there is a vault, and this device can't open its present epoch. */
  state: 'setup_required' | 'locked' | 'unlocked';
  enabled: boolean;
  /** 0 without a vault. */
  epoch: number;
  revision: number;
  /** "" without a vault. */
  fingerprint: string;
  hasPassphrase: boolean;
  hasRecoveryCode: boolean;
  /** A new vault's code that the user has not confirmed as saved, else "". */
  pendingRecoveryCode: string;
  /** True while the vault or another device has yet to let this device in. */
  pendingDeviceApproval: boolean;
}

/** What a setup or an unlocking is busy with: "deriving" takes a second or more. */
export type RecoveryStage = 'checking' | 'deriving' | 'saving';
export type OnRecoveryStage = (stage: RecoveryStage) => void;

export type RecoverySecretKind = typeof STRONG_PASSPHRASE_KIND | typeof RECOVERY_CODE_KIND;

export type RecoverySetupOutcome =
  | { outcome: 'recovery_code'; recoveryCode: string; fingerprint: string }
  /** Another device was faster: its vault is to be unlocked. */
  | { outcome: 'existing_vault'; fingerprint: string };

export interface RecoveryUnlockResult {
  fingerprint: string;
  /** Nothing is kept until the user confirms this fingerprint (`confirmMessageRecoveryReanchor`). */
  reanchorRequired: boolean;
}

export interface RecoveryRotationResult {
  recoveryCode: string;
  fingerprint: string;
}

export interface DeviceRemovalResult extends RecoveryRotationResult {
  operationId: string;
  /** The removal had begun before, with another password: that one is the new recovery password. */
  keepsEarlierPassword: boolean;
}
