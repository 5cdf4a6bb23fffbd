import { randomUUID } from 'node:crypto';

import type { RecoveryVaultPayload } from '../../../src/e2ee/protocol';
import type { Data } from '../../data';
import { defineTable } from '../../table';

/** A vault as one signed request made it. */
export interface VaultVersion {
  revision: number;
  payload: RecoveryVaultPayload;
  creatorDeviceId: string;
  creatorSigningKey: string;
  creatorSignature: string;
  creatorAuthorization: string;
}

export interface RecoveryVault {
  id: string;
  personId: number;
  /** A person's first vault has 1, and each that replaces another one has the next. */
  epoch: number;
  /** How it replaced the vault before it; null for the first. */
  rotation: {
    previousVaultId: string;
    previousApprovalSigningKey: string;
    signature: string;
    /** Of a rotation that also removed a device: it may be asked for again. */
    operationId: string | null;
  } | null;
  /** As it was made: what devices follow from vault to vault, and what a repeated rotation is answered with. */
  first: VaultVersion;
  latest: VaultVersion;
}

export const recoveryVaults = defineTable<RecoveryVault>('recoveryVaults', () => randomUUID());

/** Devices follow at most so many rotations, from the vault that they know to the present one. */
const LONGEST_CHAIN = 32;

const vaultsOf = (data: Data, personId: number) =>
  data.table(recoveryVaults).filter((one) => one.personId === personId);

/** The vault that a person's messages are sealed to now. */
export const currentVault = (data: Data, personId: number): Readonly<RecoveryVault> | undefined =>
  vaultsOf(data, personId).at(-1);

export const vaultOfOperation = (data: Data, personId: number, operationId: string) =>
  vaultsOf(data, personId).find((one) => one.rotation?.operationId === operationId);

/** How the vault came to be, rotation by rotation. */
const transitionChain = (data: Data, { epoch, personId }: Readonly<RecoveryVault>) =>
  vaultsOf(data, personId)
    .filter((one) => one.epoch <= epoch)
    .flatMap(({ first, rotation, ...vault }) =>
      rotation
        ? {
            id: vault.id,
            epoch: vault.epoch,
            approvalSigningKey: first.payload.approvalSigningKey,
            previousVaultId: rotation.previousVaultId,
            previousApprovalSigningKey: rotation.previousApprovalSigningKey,
            transitionAuthorization: first.creatorAuthorization,
            transitionSignature: rotation.signature,
            canonicalPayload: first.payload,
          }
        : [],
    )
    .slice(-LONGEST_CHAIN);

export function vaultAnswer(data: Data, vault: Readonly<RecoveryVault>, version: VaultVersion = vault.latest) {
  const { payload, ...about } = version;
  return {
    enabled: true,
    vault: { id: vault.id, epoch: vault.epoch, ...payload, ...about },
    transitionChain: transitionChain(data, vault),
    // Each rotation is signed by the vault before it, so there is never a gap that somebody has to confirm.
    reanchorRequired: false,
  };
}
