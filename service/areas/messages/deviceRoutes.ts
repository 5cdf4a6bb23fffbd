/*
 * Serves a person's messaging devices: listing, registering, removing, signing out and in, letting
 * in by the recovery vault, and resetting sessions. Each handler reads its body with a reader that
 * refuses malformed input, then finds the device through ownDevice, which answers 404 for other
 * people's devices, or registers it. Where a signature is needed, it is checked before anything is
 * written. The handlers share the device's standing, which decides what it may still do, and the
 * table of resets, which makes a repeated reset harmless.
 */
import { deviceRetirementText, isSignedBy, sessionResetText } from '../../../src/e2ee/protocol';
import type { Area } from '../../area';
import { now } from '../../clock';
import { distinct, flag, listOf, oneOf, optional, record, text, uuid, type Reader } from '../../input';
import { Refusal } from '../../refusal';
import { endSession } from '../../sessionEnd';
import { defineTable } from '../../table';
import {
  approvalChallenge,
  approveDevice,
  devicesOf,
  leaseOf,
  messageDevices,
  ownDevice,
  registerDevice,
  retiredDevice,
  retireDevice,
  type MessageDevice,
} from './devices';
import { publicKey, requireSigned, signature } from './fields';
import { dropOneTimeKeys, oneTimeKeyCount } from './oneTimeKeys';
import { currentVault } from './vaults';

type ById = { Params: { id: string } };

/** Each session reset that was carried out, so that a repeated one changes nothing. */
interface SessionReset {
  id: string;
  deviceId: string;
  operationId: string;
  /**
   * Kept so that a repeated operation gets the answer it got at first, even after later resets.
   */
  sessionGeneration: number;
  /**
   * The pause before the next reset is counted from here.
   */
  createdAt: string;
}

const sessionResets = defineTable<SessionReset>('messageSessionResets', String);

/** A contact can cause a reset by sending rubbish, and each one costs the device all its sessions. */
const RESET_PAUSE_SECONDS = 300;

/**
 * Limits one registration, not what the device has stored in total.
 */
const MOST_KEYS = 200;

/** By the key's id. */
const oneTimeKeys: Reader<Record<string, string>> = (value, name) => {
  // Object() turns a missing or null value into an empty object, so a registration without keys is
  // accepted and adds none.
  const keys = Object.entries(Object(value) as object);
  if (keys.length > MOST_KEYS) throw new Refusal(400, `"${name}" must hold at most ${MOST_KEYS} keys.`);
  return Object.fromEntries(keys.map(([keyId, key]) => [text({ min: 1, max: 50 })(keyId, name), publicKey(key, name)]));
};

const readRegistration = record({
  deviceId: uuid,
  installationId: uuid,
  platform: oneOf('android'),
  capabilities: distinct(listOf(text({ min: 1, max: 100 }), { min: 1, max: 20 })),
  identityKey: publicKey,
  signingKey: publicKey,
  notificationPublicKey: publicKey,
  pushInstallationId: optional(uuid, null),
  oneTimeKeys,
});
const readInstallation = record({ installationId: uuid });
/**
 * Without a pushInstallationId the default is undefined, which keeps the stored one. A
 * registration defaults to null instead, and that overwrites it.
 */
const readHeartbeat = record({
  installationId: uuid,
  pushInstallationId: optional(uuid, undefined),
  resume: optional(flag, false),
});
const readSigned = record({ installationId: uuid, deviceSignature: signature });
const readReset = record({ installationId: uuid, deviceSignature: signature, operationId: uuid });
const readActivation = record({ installationId: uuid, approvalSignature: signature });

/**
 * Typed by standing, so a new standing doesn't compile until it has a reason here.
 */
const RETIRED_REASONS: Record<MessageDevice['standing'], string> = {
  active: '',
  pending: 'recovery_approval_pending',
  suspended: 'logout_suspended',
  retired: 'removed',
};

/**
 * The signed texts know the owner as "userId", while the table calls it "personId". Every text
 * that a device signs has to be built from this form, or the signature won't match.
 */
const nameOf = ({ personId, ...device }: MessageDevice) => ({ ...device, userId: personId });

export const area: Area = {
  routes(app, { data }) {
    const table = data.table(messageDevices);
    const resets = data.table(sessionResets);

    // Lists devices of every standing, the retired ones too; "active" and "retiredReason" tell
    // them apart.
    app.get('/api/messages/e2ee/devices/', ({ viewer }) => ({
      devices: devicesOf(data, viewer.id).map((device) => ({
        deviceId: device.deviceId,
        platform: device.platform,
        lastSeenAt: device.lastSeenAt,
        oneTimeKeyCount: oneTimeKeyCount(data, device),
        active: device.standing === 'active',
        retiredReason: RETIRED_REASONS[device.standing],
        leaseExpiresAt: leaseOf(device),
        identityKey: device.identityKey,
        signingKey: device.signingKey,
      })),
    }));

    app.post('/api/messages/e2ee/devices/', ({ body, viewer }) => {
      // One-time keys are taken out here because they are stored apart from the device, and are
      // used up one by one.
      const { oneTimeKeys: keys, ...registration } = readRegistration(body);
      const device = registerDevice(data, viewer.id, registration, keys);
      // Read after the new keys were added, so the count includes them. The challenge is empty
      // unless the device is pending.
      return {
        deviceId: device.deviceId,
        pendingRecoveryApproval: device.standing === 'pending',
        approvalChallenge: approvalChallenge(data, device),
        sessionGeneration: device.sessionGeneration,
        leaseExpiresAt: leaseOf(device),
        oneTimeKeyCount: oneTimeKeyCount(data, device),
      };
    });

    app.delete<ById>('/api/messages/e2ee/devices/:id/', ({ params, viewer }, reply) => {
      const device = ownDevice(data, viewer.id, params.id);
      if (device.standing === 'active' || device.standing === 'suspended') {
        // Whoever can read messages keeps what opens them, unless the recovery keys change with the removal.
        const code = 'message_device_removal_needs_recovery';
        throw new Refusal(409, 'Rotate your recovery keys to remove this device.', { code });
      }
      // Reached by a pending device, which can't read messages yet, and by a retired one, for
      // which a repeated request changes nothing that matters.
      retireDevice(data, device);
      reply.code(204).send();
    });

    app.post<ById>('/api/messages/e2ee/devices/:id/retire-self/', ({ body, params, session, viewer }, reply) => {
      const { deviceSignature, installationId } = readSigned(body);
      const device = ownDevice(data, viewer.id, params.id, installationId);
      // The session alone isn't enough: the device proves with its signing key that it is itself
      // asking. This throws before anything is changed.
      requireSigned(isSignedBy(device.signingKey, deviceRetirementText(nameOf(device)), deviceSignature), 'device');
      // The standing isn't checked first, so a device may repeat its retirement and get 204 again.
      retireDevice(data, device);
      endSession(data, session);
      reply.code(204).send();
    });

    app.post<ById>('/api/messages/e2ee/devices/:id/heartbeat/', ({ body, params, viewer }, reply) => {
      const { installationId, pushInstallationId, resume } = readHeartbeat(body);
      const device = ownDevice(data, viewer.id, params.id, installationId);
      if (device.standing === 'retired') throw retiredDevice();
      // Only a suspended device wakes up. With "resume", a pending one stays pending, since a
      // sign-in can't replace the approval by the vault.
      const standing = resume && device.standing === 'suspended' ? 'active' : device.standing;
      // Spreading null or undefined adds no field, so the stored push installation stays unless a
      // new one was sent.
      table.update(device.id, { standing, lastSeenAt: now(), ...(pushInstallationId && { pushInstallationId }) });
      reply.code(204).send();
    });

    app.post<ById>('/api/messages/e2ee/devices/:id/suspend/', ({ body, params, session, viewer }, reply) => {
      const { installationId } = readInstallation(body);
      const device = ownDevice(data, viewer.id, params.id, installationId);
      // Waiting for approval, or gone: a sign-out makes neither more trusted.
      if (device.standing === 'active') table.update(device.id, { standing: 'suspended' });
      // The session ends whatever the standing: a pending or retired device must be able to sign
      // out too.
      endSession(data, session);
      reply.code(204).send();
    });

    app.post<ById>('/api/messages/e2ee/devices/:id/activate/', ({ body, params, viewer }) => {
      const { approvalSignature, installationId } = readActivation(body);
      const device = ownDevice(data, viewer.id, params.id, installationId);
      if (device.standing === 'retired') throw retiredDevice();
      if (device.standing === 'pending') {
        // A device becomes pending only if its person has a vault when it registers, and this line
        // counts on that vault.
        const approvalKey = currentVault(data, viewer.id)!.latest.payload.approvalSigningKey;
        // The challenge is built anew from the current vault's id and epoch, not taken from the
        // request. A signature for an earlier state of the vault doesn't fit it.
        const isApproved = isSignedBy(approvalKey, approvalChallenge(data, device), approvalSignature);
        requireSigned(isApproved, 'recovery vault');
        approveDevice(data, device);
      }
      return { active: true, leaseExpiresAt: leaseOf(device) };
    });

    app.post<ById>('/api/messages/e2ee/devices/:id/session-reset/', ({ body, params, viewer }) => {
      const { deviceSignature, installationId, operationId } = readReset(body);
      const device = ownDevice(data, viewer.id, params.id, installationId);
      if (device.standing === 'retired') throw retiredDevice();
      const isSigned = isSignedBy(device.signingKey, sessionResetText(nameOf(device), operationId), deviceSignature);
      requireSigned(isSigned, 'device');

      const earlier = resets.filter(({ deviceId }) => deviceId === device.deviceId);
      // This has to come before the pause. A device that lost the answer would otherwise get a 429
      // for a reset that was already done.
      const same = earlier.find((one) => one.operationId === operationId);
      if (same) return { operationId, sessionGeneration: same.sessionGeneration };
      // Counts on the resets coming in the order in which they were inserted.
      const last = earlier.at(-1);
      // Without an earlier reset the wait counts as endless, so the first one always goes ahead.
      const waited = last ? (Date.now() - Date.parse(last.createdAt)) / 1000 : Infinity;
      if (waited < RESET_PAUSE_SECONDS) {
        throw new Refusal(429, 'Encrypted-session repair is cooling down. Retry later.', {
          code: 'message_session_reset_rate_limited',
          retry_after_seconds: Math.ceil(RESET_PAUSE_SECONDS - waited),
        });
      }
      const sessionGeneration = device.sessionGeneration + 1;
      table.update(device.id, { sessionGeneration });
      // The one-time keys belong to the sessions that are given up, so none of them may be handed
      // out for a new one.
      dropOneTimeKeys(data, device);
      resets.insert({ deviceId: device.deviceId, operationId, sessionGeneration, createdAt: now() });
      return { operationId, sessionGeneration };
    });
  },
};
