import { logFailure } from '@/core/logFailure';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';

/** A message that this device can't open may be the first sign that another one has removed it. */
export async function lookAfterDevice(userId: number): Promise<void> {
  try {
    const devices = await messageE2eeCoordinator.listRegisteredMessageDevices(userId);
    if (!devices.some(({ active, isCurrent }) => active && isCurrent)) messageE2eeCoordinator.noteDeviceRefused();
  } catch (error) {
    logFailure('Nobody could say whether this device may still read messages', error);
  }
}
