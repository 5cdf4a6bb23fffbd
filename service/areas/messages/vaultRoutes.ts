/*
 * Serves a person's recovery vault: reading it, setting it up, changing it, and replacing it with
 * or without removing a device. A change first has to name the present revision; then a trusted
 * device and the vault being changed must both have signed the same text, which is rebuilt here.
 * An update puts a new `latest` into the vault's row, whereas a rotation inserts a row with the
 * next epoch and leaves the former one as part of the chain. Requests that repeat a finished
 * change are answered from what is stored.
 */
import type { FastifyRequest } from 'fastify';

import {
  isSignedBy,
  messageRecoveryAuthorization,
  type RecoveryAction,
  type RecoveryVaultPayload,
} from '../../../src/e2ee/protocol';
import type { Area } from '../../area';
import type { Data } from '../../data';
import { Refusal } from '../../refusal';
import { ownDevice, retireDevice, trustedDevice } from './devices';
import { requireSigned } from './fields';
import { readChange, readCreation, readRetirement, readVaultPayload } from './vaultFields';
import {
  currentVault,
  recoveryVaults,
  vaultAnswer,
  vaultOfOperation,
  type RecoveryVault,
  type VaultVersion,
} from './vaults';

interface Retirement {
  targetDeviceId: string;
  operationId: string;
}

/** The vault as the request makes it, once a trusted device of the asking person has signed for exactly that. */
function readVersion(
  data: Data,
  { body, viewer }: FastifyRequest,
  action: RecoveryAction,
  current?: Readonly<RecoveryVault>,
  retirement?: Retirement,
): VaultVersion {
  const payload: RecoveryVaultPayload = readVaultPayload(body);
  const { creatorDeviceId, creatorSignature } = readCreation(body);
  // The key comes from the device's stored record and not from the body, so a request can't bring
  // along the key that it is checked with.
  const { signingKey } = trustedDevice(data, viewer.id, creatorDeviceId);
  // The person, the vault and its revision come from the service's own data, and the action from
  // the route. A signature made for something else doesn't fit this text: one for 'reset' is
  // refused when it is sent as an update.
  const creatorAuthorization = messageRecoveryAuthorization({
    action,
    userId: viewer.id,
    currentVaultId: current?.id,
    currentRevision: current?.latest.revision,
    payload,
    ...retirement,
  });
  requireSigned(isSignedBy(signingKey, creatorAuthorization, creatorSignature), 'device');
  return {
    // Goes on from vault to vault, so that a change meant for an earlier vault is seen to be late.
    revision: (current?.latest.revision ?? 0) + 1,
    payload,
    creatorDeviceId,
    creatorSigningKey: signingKey,
    creatorSignature,
    creatorAuthorization,
  };
}

/** The vault that a request wants to change, unless it has changed already since the asking device saw it. */
function vaultToChange(data: Data, { body, viewer }: FastifyRequest): Readonly<RecoveryVault> {
  const current = currentVault(data, viewer.id);
  if (!current) {
    const code = 'message_recovery_vault_unavailable';
    throw new Refusal(409, 'Encrypted-message recovery is not configured.', { code });
  }
  // Since revisions run on across vaults, this also catches a request meant for a vault that has
  // been replaced: it says 2 where the present vault has 3.
  if (readChange(body).revision !== current.latest.revision) throw staleRevision();
  return current;
}

const staleRevision = () =>
  new Refusal(409, 'Encrypted recovery was changed on another device. Try again.', {
    code: 'message_recovery_revision_conflict',
  });

/** Whoever changes a vault has to have it open: its own key signs for the change, too. */
function readVaultSignature(
  { latest }: Readonly<RecoveryVault>,
  { creatorAuthorization }: VaultVersion,
  body: unknown,
) {
  const { vaultTransitionSignature } = readChange(body);
  // The key of the vault as it is now, not the one in the request, or a new vault could vouch for
  // itself.
  const { approvalSigningKey } = latest.payload;
  requireSigned(isSignedBy(approvalSigningKey, creatorAuthorization, vaultTransitionSignature), 'recovery vault');
  return vaultTransitionSignature;
}

function rotateVault(data: Data, request: FastifyRequest, retirement?: Retirement): Readonly<RecoveryVault> {
  const former = vaultToChange(data, request);
  // Removing a device is an action of its own, so a signature for a plain reset can't be used for
  // it.
  const first = readVersion(data, request, retirement ? 'reset_retire' : 'reset', former, retirement);
  const signature = readVaultSignature(former, first, request.body);
  const { approvalSigningKey, recoveryPublicKey } = former.latest.payload;
  // Either key is enough for a refusal: whoever holds the private half of a key that was kept
  // would have a hold on the new vault, too.
  if (
    first.payload.recoveryPublicKey === recoveryPublicKey ||
    first.payload.approvalSigningKey === approvalSigningKey
  ) {
    throw new Refusal(400, 'A new recovery vault needs new keys.');
  }
  // `first` and `latest` start out as the same version. Updates replace only `latest`, so the
  // chain can go on showing what was signed at the rotation.
  return data.table(recoveryVaults).insert({
    personId: former.personId,
    epoch: former.epoch + 1,
    rotation: {
      previousVaultId: former.id,
      previousApprovalSigningKey: approvalSigningKey,
      signature,
      operationId: retirement?.operationId ?? null,
    },
    first,
    latest: first,
  });
}

/**
 * The signature covers the action, the former vault and the payload, so the same signature means
 * the same request. Without a version the result is false, as `readCreation` insists on a
 * signature.
 */
const isRepeated = (version: VaultVersion | undefined, body: unknown) =>
  version?.creatorSignature === readCreation(body).creatorSignature;

export const area: Area = {
  routes(app, { data }) {
    const vaults = data.table(recoveryVaults);

    app.get('/api/messages/e2ee/recovery/', ({ viewer }) => {
      const vault = currentVault(data, viewer.id);
      return vault ? vaultAnswer(data, vault) : { enabled: false };
    });

    // Two devices may set one up at the same time. The first one's counts, and the other one compares.
    app.post('/api/messages/e2ee/recovery/', (request) => {
      // Read before looking for a vault, so that a device that comes second has to be trusted and
      // to have signed as well. Nothing is awaited between the look and the insertion, so two
      // requests can't both insert.
      const first = readVersion(data, request, 'setup');
      const vault =
        currentVault(data, request.viewer.id) ??
        vaults.insert({ personId: request.viewer.id, epoch: 1, rotation: null, first, latest: first });
      return vaultAnswer(data, vault);
    });

    app.put('/api/messages/e2ee/recovery/', (request) => {
      const known = currentVault(data, request.viewer.id);
      // Has to come before `vaultToChange`: a repeated request still names the revision before its
      // own change and would be refused as late.
      if (known && isRepeated(known.latest, request.body)) return vaultAnswer(data, known);
      const vault = vaultToChange(data, request);
      const latest = readVersion(data, request, 'update', vault);
      // Called for its refusal alone; an update doesn't keep the vault's signature.
      readVaultSignature(vault, latest, request.body);
      // The chain shows the keys in `first`, while the next rotation is checked with those in
      // `latest`. If an update could change them, the two would no longer agree.
      for (const key of ['recoveryPublicKey', 'approvalSigningKey'] as const) {
        if (latest.payload[key] !== vault.latest.payload[key]) {
          throw new Refusal(400, 'The keys of a recovery vault change only with the vault.');
        }
      }
      return vaultAnswer(data, vaults.update(vault.id, { latest }));
    });

    app.post('/api/messages/e2ee/recovery/reset/', (request) => {
      const known = currentVault(data, request.viewer.id);
      // Compared with `first`, so a reset is recognised even after the new vault has been updated.
      // A vault without a rotation came from a setup and can't be the result of a reset.
      const isSame = known?.rotation && isRepeated(known.first, request.body);
      return vaultAnswer(data, isSame ? known : rotateVault(data, request));
    });

    app.post('/api/messages/e2ee/recovery/reset-and-retire/', (request) => {
      const { body, viewer } = request;
      const retirement = readRetirement(body);
      // Searches all vaults of the person, since others may have followed the one that this
      // operation made.
      const known = vaultOfOperation(data, viewer.id, retirement.operationId);
      if (known) {
        // Passing `first` repeats the original answer, whatever updates the vault has had.
        if (isRepeated(known.first, body)) return vaultAnswer(data, known, known.first);
        const code = 'message_recovery_operation_conflict';
        throw new Refusal(409, 'This device removal was begun with other keys.', { code });
      }
      const target = ownDevice(data, viewer.id, retirement.targetDeviceId);
      if (target.deviceId === readCreation(body).creatorDeviceId) {
        throw new Refusal(400, 'A device can not remove itself this way.');
      }
      // The rotation comes first because it can still refuse the request, and then the device must
      // stay as it was.
      const vault = rotateVault(data, request, retirement);
      retireDevice(data, target);
      return vaultAnswer(data, vault);
    });
  },
};
