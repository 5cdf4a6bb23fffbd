import { unregisterCurrentPushDevice } from '../pushRegistration';
import { numericViewerId } from './accessToken';
import { getMessagingDevice, messagingDeviceHasJoined } from './messagingDevice';

/** A sign-out goes on after this time, whatever the server answers or doesn't. */
const PATIENCE_MS = 10_000;

async function waitPatiently(work: Promise<void>): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const patience = new Promise<void>((resolve) => {
    timer = setTimeout(resolve, PATIENCE_MS);
  });
  await Promise.race([work, patience]);
  clearTimeout(timer);
}

async function suspendMessages(userId: number, isForced: boolean): Promise<void> {
  try {
    await getMessagingDevice()?.suspendStoredMessageDevice(userId);
  } catch (error) {
    // A session that the server has ended can't even say goodbye, so that is no news.
    if (!isForced) console.warn('[messages] Could not suspend this trusted messaging device.', error);
  }
}

async function endEncryption(userId: number): Promise<void> {
  try {
    await getMessagingDevice()?.logoutMessageE2eeUser(userId, { revokeDevice: false, wipeLocal: false });
  } catch (error) {
    console.warn('[messages] Could not finish encrypted-messaging logout cleanup.', error);
  }
}

async function sayGoodbye(userId: number | null, isForced: boolean): Promise<void> {
  if (userId !== null) {
    await Promise.all([suspendMessages(userId, isForced), unregisterCurrentPushDevice()]);
    await endEncryption(userId);
  } else if (!isForced) {
    await unregisterCurrentPushDevice();
  }
}

/**
 * Tells the server that nobody is signed in on this phone any more. It stays one of the user's messaging devices and
 * keeps their keys for the next sign-in. Never rejects.
 */
export async function cleanUpSession(accessToken: string | null, isForced: boolean): Promise<void> {
  await waitPatiently(sayGoodbye(numericViewerId(accessToken), isForced));
}

/** This phone stops being one of the user's messaging devices, and their keys leave it. Rejects when any step fails. */
export async function removeMessagingDevice(accessToken: string | null): Promise<void> {
  const userId = numericViewerId(accessToken);
  if (userId !== null) await waitPatiently(messagingDeviceHasJoined);
  const device = getMessagingDevice();
  // Without encryption at work nobody can say that the user's keys are gone.
  if (userId === null || !device) throw new Error('Could not identify this messaging device.');
  await device.retireCurrentMessageDevice(userId);
  await unregisterCurrentPushDevice();
  await device.logoutMessageE2eeUser(userId, { revokeDevice: false, wipeLocal: true });
}
