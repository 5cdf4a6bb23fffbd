/*
 * Answers a sending device with everything it must encrypt for: the devices and recovery vaults of
 * a conversation. For the devices it names as missing, it also claims one-time keys, with which it
 * can begin sessions. Membership and ownership of the current device are looked up before any key
 * is claimed, since a claim marks the key as spent.
 */
import type { Area } from '../../area';
import { listOf, record, uuid } from '../../input';
import { isTrusted, ownDevice } from './devices';
import { directoryOf } from './directory';
import { tell } from './live';
import { claimOneTimeKey, isLowOnKeys } from './oneTimeKeys';
import { ownConversation } from './records';

const readRequest = record({ currentDeviceId: uuid, missingDeviceIds: listOf(uuid) });

export const area: Area = {
  routes(app, { data }) {
    app.post<{ Params: { id: string } }>(
      '/api/messages/conversations/:id/e2ee/recipients/',
      ({ body, params, viewer }) => {
        const { currentDeviceId, missingDeviceIds } = readRequest(body);
        const conversation = ownConversation(data, viewer.id, params.id);
        const current = ownDevice(data, viewer.id, currentDeviceId);
        const { devices, vaults } = directoryOf(data, conversation);
        // Who may not send needs no sessions, and would only use up other people's keys.
        const missing = new Set(isTrusted(current) ? missingDeviceIds : []);
        // The current device is the one asking, so a key of its own would be spent for nothing.
        missing.delete(currentDeviceId);
        const keys = new Map<string, ReturnType<typeof claimOneTimeKey>>();
        // Goes through the directory and not through the request: ids from outside this
        // conversation are ignored, and an id that was sent twice costs one key.
        for (const device of devices.filter(({ deviceId }) => missing.has(deviceId))) {
          keys.set(device.deviceId, claimOneTimeKey(data, device, viewer.id));
          // Counted after the claim. A device with 12 unspent keys has 11 now, which is below the
          // limit of 12, so its owner hears of it.
          if (isLowOnKeys(data, device)) {
            tell(data, [device.personId], () => ({ type: 'message.keys_low', devicesLowOnKeys: [device.deviceId] }));
          }
        }
        // `ready` asks only whether each member has some device in the directory. A null
        // `oneTimeKey` can mean that none was requested or that none could be claimed.
        return {
          ready: conversation.memberIds.every((id) => devices.some((device) => device.personId === id)),
          devices: devices.map((device) => ({
            deviceId: device.deviceId,
            userId: device.personId,
            identityKey: device.identityKey,
            signingKey: device.signingKey,
            notificationPublicKey: device.notificationPublicKey,
            sessionGeneration: device.sessionGeneration,
            oneTimeKey: keys.get(device.deviceId) ?? null,
            isCurrentDevice: device.deviceId === currentDeviceId,
            deliveryRequired: device.standing === 'active',
          })),
          recoveryVaults: vaults.map(({ epoch, latest, personId }) => ({
            userId: personId,
            epoch,
            suite: latest.payload.suite,
            recoveryPublicKey: latest.payload.recoveryPublicKey,
          })),
        };
      },
    );
  },
};
