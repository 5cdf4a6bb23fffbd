import { client } from '@/core/api/client';
import { deleteAt } from '@/core/api/deleteAt';
import { read } from '@/core/api/fields';

import { stateFor } from '../runtime/prepare';

/** One of the user's messaging devices. */
export interface RegisteredMessageDevice {
  deviceId: string;
  platform: string;
  lastSeenAt: string;
  oneTimeKeyCount: number;
  isCurrent: boolean;
  active: boolean;
  /** Why it isn't active. */
  retiredReason: string;
  leaseExpiresAt: string;
}

const DEVICES = '/api/messages/e2ee/devices/';

/** Asleep since a sign-out, or not let in yet. Whatever else isn't active is gone for good. */
const STILL_THERE = ['logout_suspended', 'recovery_approval_pending'];

export async function listRegisteredMessageDevices(userId: number): Promise<RegisteredMessageDevice[]> {
  const state = await stateFor(userId);
  const { data } = await client.get(DEVICES);
  return read(data).list('devices', (answer) => {
    const { flag, number, text } = read(answer);
    const device = {
      deviceId: text('deviceId'),
      platform: text('platform'),
      lastSeenAt: text('lastSeenAt'),
      oneTimeKeyCount: number('oneTimeKeyCount'),
      isCurrent: text('deviceId') === state.deviceId,
      active: flag('active'),
      retiredReason: text('retiredReason'),
      leaseExpiresAt: text('leaseExpiresAt'),
    };
    return device.active || device.isCurrent || STILL_THERE.includes(device.retiredReason) ? device : null;
  });
}

/** Turns away a device that waits to be let in. */
export async function revokeRegisteredMessageDevice(userId: number, deviceId: string): Promise<void> {
  const state = await stateFor(userId);
  if (deviceId === state.deviceId) throw new Error('Use logout to remove this device.');
  await deleteAt(`${DEVICES}${encodeURIComponent(deviceId)}/`);
}
