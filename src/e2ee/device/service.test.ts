/** @jest-environment node */
import { client } from '@/core/api/client';
import { useService } from '@/testing/useService';

import { dropOneTimeKeys, oneTimeKeyCount } from '../../../service/areas/messages/oneTimeKeys';
import { messageE2eeCoordinator } from '../coordinator';

import { deactivateMessageE2eeMemory } from '../runtime/current';
import { stateFor } from '../runtime/prepare';
import { retireCurrentMessageDevice } from './leaving';
import { repairCurrentDeviceSessions } from './sessionRepair';
import { resumeStoredMessageDevice, suspendStoredMessageDevice } from './storedDevice';

const { service } = useService('ana');
beforeEach(deactivateMessageE2eeMemory);

interface Listed {
  deviceId: string;
  active: boolean;
  retiredReason: string;
  oneTimeKeyCount: number;
}

it('brings new one-time keys when the service has few left', async () => {
  const { deviceId } = await stateFor(1);
  const count = () => oneTimeKeyCount(service().data, { deviceId });
  dropOneTimeKeys(service().data, { deviceId });
  // The list doesn't name this device, so the stock that was just emptied has to stay at 0.
  await messageE2eeCoordinator.refillOneTimeKeys(1, ['another device']);
  expect(count()).toBe(0);
  await messageE2eeCoordinator.refillOneTimeKeys(1, [deviceId]);
  expect(count()).toBe(40);
});

it('is the device that the service knows: asleep, awake, with new sessions, and after its removal', async () => {
  const userId = 1;
  const state = await stateFor(userId);
  const listed = async () => {
    const { data } = await client.get<{ devices: Listed[] }>('/api/messages/e2ee/devices/');
    // Undefined once the service no longer lists the device, which the checks after the retirement
    // allow for.
    return data.devices.find(({ deviceId }) => deviceId === state.deviceId);
  };
  expect(await listed()).toMatchObject({ active: true, oneTimeKeyCount: 40 });
  // Suspending is reversible: the same device id is active again after the resume below, unlike
  // after a retirement.
  expect(await suspendStoredMessageDevice(userId)).toBe(true);
  expect(await listed()).toMatchObject({ active: false, retiredReason: 'logout_suspended' });
  expect(await resumeStoredMessageDevice(userId)).toBe(true);
  expect(await listed()).toMatchObject({ active: true });

  // No repair has been completed yet, so the present time as the message's date is enough to begin
  // one.
  await repairCurrentDeviceSessions(state, new Date().toISOString());
  expect(state.sessionGeneration).toBe(1);
  // The repair throws away the former one-time keys, so a full stock here means that its own
  // registration brought the new ones.
  expect(await listed()).toMatchObject({ oneTimeKeyCount: 40 });

  const former = state.deviceId;
  await retireCurrentMessageDevice(userId);
  // Passes whether the service drops a retired device from its list or keeps it as inactive.
  expect((await listed())?.active ?? false).toBe(false);
  expect(await resumeStoredMessageDevice(userId)).toBe(false);
  // The retired state is still held in memory; the next `stateFor` has to prepare the device
  // afresh.
  await deactivateMessageE2eeMemory();
  const next = await stateFor(userId);
  // A new id alone would not do: the identity key has to change with it.
  expect(next.deviceId).not.toBe(former);
  expect(next.identityKey).not.toBe(state.identityKey);
});
