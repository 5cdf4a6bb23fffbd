/*
 * Lets a messaging device that waits for approval ask the same person's trusted devices for the
 * recovery vault. A link starts with a signed request, is approved with a sealed package or
 * rejected, and ends when the new device completes it. Each writing route rebuilds the
 * authorization from stored data, checks the signatures over it and only then writes to the table.
 * Status is worked out by statusOf on every read, so time running out or a replaced vault needs no
 * write here. Repeating a call with the same signature gives the present record instead of an
 * error.
 */
import { createHash } from 'node:crypto';

import {
  capabilitiesDigest,
  fromBase64,
  isSignedBy,
  MESSAGE_RECOVERY_SUITE,
  messageDeviceLinkApprovalPayload,
  messageDeviceLinkAuthorization,
  messageDeviceLinkCompletionPayload,
  messageDeviceLinkRejectionPayload,
  messageDeviceLinkRequestPayload,
} from '../../../src/e2ee/protocol';
import type { Area } from '../../area';
import { newestFirst, now } from '../../clock';
import { oneOf, record, uuid } from '../../input';
import { Refusal } from '../../refusal';
import { approveDevice, ownDevice, trustedDevice } from './devices';
import { base64, nonce, publicKey, requireSigned, signature } from './fields';
import { tell } from './live';
import { deviceLinks, linkRecord, ownLink, statusOf, type DeviceLink, type LinkDecision } from './links';
import { currentVault } from './vaults';

/**
 * The id in these paths is the requestId that the new device made, which ownLink looks up, and not
 * the id of the table row.
 */
type ById = { Params: { id: string } };

/** Long enough to fetch the other device, and short enough that nobody approves what they have forgotten. */
const REQUEST_MS = 15 * 60 * 1000;
const TAG_BYTES = 16;

const readRequest = record({
  requestId: uuid,
  deviceId: uuid,
  ephemeralPublicKey: publicKey,
  requestSignature: signature,
});
/**
 * The approve route reads one body with both this and readApproval, so neither reader may refuse
 * the fields of the other.
 */
const readPackage = record({
  suite: oneOf(MESSAGE_RECOVERY_SUITE),
  ephemeralPublicKey: publicKey,
  nonce,
  ciphertext: base64({ min: TAG_BYTES, max: 10_000 }),
  completionPublicKey: publicKey,
});
const readApproval = record({
  approverDeviceId: uuid,
  approvalSignature: signature,
  recoveryApprovalSignature: signature,
});
const readRejection = record({ approverDeviceId: uuid, rejectionSignature: signature });
const readCompletion = record({ completionSignature: signature, deviceSignature: signature });

/**
 * One code covers two cases: a requestId that comes again with another signature, and a decision
 * on a link that is no longer pending.
 */
const decided = (detail: string) => new Refusal(409, detail, { code: 'message_device_link_decided' });

export const area: Area = {
  routes(app, { data }) {
    const links = data.table(deviceLinks);

    /** All devices of the person look for what has changed. */
    const announce = ({ personId }: Readonly<DeviceLink>, event: 'requested' | 'approved' | 'rejected' | 'completed') =>
      tell(data, [personId], () => ({ type: `message.device_link_${event}` }));

    /** Keeps the first decision; the same one may come again when its answer was lost. */
    const decide = (link: Readonly<DeviceLink>, decision: Omit<LinkDecision, 'decidedAt'>) => {
      // This comes before the status check, so that an approval repeated after the link was
      // completed or has expired still gets its record. Both callers have verified the signature
      // by then.
      if (link.decision?.signature === decision.signature) return linkRecord(data, link);
      // Anything but pending is refused, which includes a request that ran out undecided, or whose
      // vault was replaced meanwhile.
      if (statusOf(data, link) !== 'pending') throw decided('This request was already decided.');
      const decidedAt = now();
      const settled = links.update(link.id, { decision: { ...decision, decidedAt }, updatedAt: decidedAt });
      // A decision without a package is a rejection, the same rule that statusOf follows.
      announce(link, decision.package ? 'approved' : 'rejected');
      return linkRecord(data, settled);
    };

    app.get('/api/messages/e2ee/device-links/', ({ viewer }) => {
      // Expired requests stay in the table with nothing marking them, so the status has to be
      // worked out for each link here.
      const own = links.filter((one) => one.personId === viewer.id && statusOf(data, one) === 'pending');
      return { requests: newestFirst(own).map((link) => linkRecord(data, link)) };
    });

    app.get<ById>('/api/messages/e2ee/device-links/:id/', ({ params, viewer }) =>
      linkRecord(data, ownLink(data, viewer.id, params.id)),
    );

    app.post('/api/messages/e2ee/device-links/', ({ body, viewer }) => {
      const { deviceId, ephemeralPublicKey, requestId, requestSignature } = readRequest(body);
      // Looked up among the requests of all people, and before the device is checked: a repeated
      // request must still get its answer when the device is no longer pending.
      const known = links.find((one) => one.requestId === requestId);
      if (known) {
        const isSame = known.personId === viewer.id && known.requestSignature === requestSignature;
        if (!isSame) throw decided('This request was already made with other keys.');
        return linkRecord(data, known);
      }

      const device = ownDevice(data, viewer.id, deviceId);
      const vault = currentVault(data, viewer.id);
      // Without a vault there is nothing to hand over, and a device that is not pending has no use
      // for a link.
      if (device.standing !== 'pending' || !vault) {
        const code = 'message_device_not_pending_approval';
        throw new Refusal(409, 'This messaging device does not wait for an approval.', { code });
      }
      const { identityKey, installationId, notificationPublicKey, platform, signingKey } = device;
      const target = { vaultId: vault.id, vaultEpoch: vault.epoch };
      // Only the request id and the ephemeral key come from the body. The rest is the stored
      // device and the current vault, so the new device must have signed the same values that the
      // service holds.
      const requestAuthorization = messageDeviceLinkAuthorization(
        'request',
        messageDeviceLinkRequestPayload({
          ...device,
          ...target,
          requestId,
          ephemeralPublicKey,
          userId: viewer.id,
          capabilitiesDigest: capabilitiesDigest(device.capabilities),
        }),
      );
      // Checked before the loop below, so that a request with a wrong signature can't end an
      // earlier one.
      requireSigned(isSignedBy(signingKey, requestAuthorization, requestSignature), 'device');

      const createdAt = now();
      // The device shows the comparison code of its latest request only.
      for (const earlier of links.filter((one) => one.device.deviceId === deviceId && !one.decision)) {
        // statusOf wants expiresAt to be later than the present, so an end set to this very moment
        // makes the earlier request expired at once. Links with a decision are left as they are.
        links.update(earlier.id, { expiresAt: createdAt, updatedAt: createdAt });
      }
      // The device's keys are copied into the link. Later steps build on this copy, which is what
      // the request signature covers.
      const link = links.insert({
        ...target,
        personId: viewer.id,
        requestId,
        device: { deviceId, installationId, platform, identityKey, signingKey, notificationPublicKey },
        ephemeralPublicKey,
        requestAuthorization,
        requestSignature,
        decision: null,
        retiredDeviceIds: [],
        createdAt,
        updatedAt: createdAt,
        expiresAt: new Date(Date.now() + REQUEST_MS).toISOString(),
        completedAt: null,
      });
      announce(link, 'requested');
      return linkRecord(data, link);
    });

    app.post<ById>('/api/messages/e2ee/device-links/:id/approve/', ({ body, params, viewer }) => {
      const link = ownLink(data, viewer.id, params.id);
      const { approvalSignature, approverDeviceId, recoveryApprovalSignature } = readApproval(body);
      const sealed = readPackage(body);
      // The digest is taken from the decoded bytes and never from the body, so the approver's
      // signature must match the ciphertext that really arrived.
      const digest = createHash('sha256').update(fromBase64(sealed.ciphertext)).digest('hex');
      const packageValue = { ...sealed, digest };
      const approver = trustedDevice(data, viewer.id, approverDeviceId);
      const authorization = messageDeviceLinkAuthorization(
        'approve',
        messageDeviceLinkApprovalPayload({ record: linkRecord(data, link), approverDeviceId, packageValue }),
      );
      requireSigned(isSignedBy(approver.signingKey, authorization, approvalSignature), 'device');
      // The same authorization needs a second signature, by the approval key of the current vault.
      // Being a trusted device is not enough to approve.
      const { approvalSigningKey } = currentVault(data, viewer.id)!.latest.payload;
      requireSigned(isSignedBy(approvalSigningKey, authorization, recoveryApprovalSignature), 'recovery vault');
      return decide(link, {
        package: packageValue,
        approverDeviceId,
        approverSigningKey: approver.signingKey,
        authorization,
        signature: approvalSignature,
        recoveryApprovalSignature,
      });
    });

    app.post<ById>('/api/messages/e2ee/device-links/:id/reject/', ({ body, params, viewer }) => {
      const link = ownLink(data, viewer.id, params.id);
      const { approverDeviceId, rejectionSignature } = readRejection(body);
      const approver = trustedDevice(data, viewer.id, approverDeviceId);
      const authorization = messageDeviceLinkAuthorization(
        'reject',
        messageDeviceLinkRejectionPayload({ record: linkRecord(data, link), approverDeviceId }),
      );
      requireSigned(isSignedBy(approver.signingKey, authorization, rejectionSignature), 'device');
      // A rejection hands over no key, so the signature of a trusted device suffices and the vault
      // signs nothing.
      return decide(link, {
        package: null,
        approverDeviceId,
        approverSigningKey: approver.signingKey,
        authorization,
        signature: rejectionSignature,
        recoveryApprovalSignature: '',
      });
    });

    app.post<ById>('/api/messages/e2ee/device-links/:id/complete/', ({ body, params, viewer }) => {
      const link = ownLink(data, viewer.id, params.id);
      const { completionSignature, deviceSignature } = readCompletion(body);
      const shown = linkRecord(data, link);
      // A completed link passes too, so that a device which lost the answer can ask again. It
      // still has to show both signatures.
      if (!shown.package || !['approved', 'completed'].includes(shown.status)) {
        const code = 'message_device_link_pending';
        throw new Refusal(409, 'This request is not approved.', { code });
      }
      const authorization = messageDeviceLinkAuthorization('complete', messageDeviceLinkCompletionPayload(shown));
      // Only who could open the package has this key.
      requireSigned(
        isSignedBy(shown.package.completionPublicKey, authorization, completionSignature),
        'recovery vault',
      );
      requireSigned(isSignedBy(shown.signingKey, authorization, deviceSignature), 'device');
      // A repeated completion stops here: the device is not approved twice, and nothing is
      // announced again.
      if (shown.status === 'completed') return shown;
      const completedAt = now();
      // This goes first because it gives the retired ids, and if it throws, the link has no
      // completedAt yet. Once that is set, statusOf answers completed before it looks at the
      // device's standing or the vault.
      const retiredDeviceIds = approveDevice(data, ownDevice(data, viewer.id, shown.deviceId));
      const completed = links.update(link.id, { completedAt, updatedAt: completedAt, retiredDeviceIds });
      announce(link, 'completed');
      return linkRecord(data, completed);
    });
  },
};
