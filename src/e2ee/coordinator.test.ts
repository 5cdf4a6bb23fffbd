/*
 * Runs the coordinator against a played message server and a fake secure store, to check the life
 * of a preparation and what a sign-out leaves behind. The coordinator keeps its state in its
 * module, which the tests share, so each test begins with a sign-out that brings the status back
 * to idle. The status is read between the steps, because it changes at once when a preparation
 * begins and again when it ends.
 */
import { storedSecrets } from '@/native/secureStore/fake';
import { json, settle } from '@/testing/answers';
import { playServer, USER } from '@/testing/messageServer';
import { startOver } from '@/testing/startOver';

import { messageE2eeCoordinator as coordinator } from './coordinator';

const KEEP = { revokeDevice: false, wipeLocal: false };

beforeEach(async () => {
  startOver(USER);
  // With both options false, the sign-out doesn't wait for the loaded operations to forget their
  // memory. `settle` lets that end before the test starts.
  await coordinator.logoutMessageE2eeUser(USER, KEEP);
  await settle();
});

it('prepares a user once, and again after a failure or another user', async () => {
  const server = playServer();
  server.before['/devices/'] = () => json({}, 503);
  const failing = coordinator.ensureMessageE2ee(USER);
  expect(coordinator.getMessageE2eePreparationStatus()).toBe('preparing');
  await expect(failing).rejects.toThrow();
  expect(coordinator.getMessageE2eePreparationStatus()).toBe('failed');

  server.before = {};
  const device = coordinator.ensureMessageE2ee(USER);
  // `toBe` asks for the very same promise: a second call joins the preparation under way.
  expect(coordinator.ensureMessageE2ee(USER)).toBe(device);
  const other = coordinator.ensureMessageE2ee(12);
  await expect(device).rejects.toMatchObject({ code: 'message_e2ee_state_inactive' });
  // The first user's rejection has arrived by now. It must not turn the status to failed, since
  // the current preparation is that of user 12.
  expect(coordinator.getMessageE2eePreparationStatus()).toBe('preparing');
  await other;
  expect(coordinator.getMessageE2eePreparationStatus()).toBe('ready');
});

it('keeps device and keys at a sign-out, and opens no more previews', async () => {
  playServer();
  const device = await coordinator.ensureMessageE2ee(USER);
  const sealed = await coordinator.sealMessageLocalRecord(USER, 'outbox', { text: 'Hi' });
  expect(storedSecrets.get('messageE2eeActiveUser')).toBe(String(USER));
  await coordinator.logoutMessageE2eeUser(USER, KEEP);
  expect(storedSecrets.has('messageE2eeActiveUser')).toBe(false);
  expect(coordinator.getMessageE2eePreparationStatus()).toBe('idle');

  // The sign-out forgot the preparation, so this is a new one, and it finds the same device again.
  expect(await coordinator.ensureMessageE2ee(USER)).toEqual(device);
  expect(await coordinator.openMessageLocalRecord(USER, 'outbox', sealed)).toEqual({ text: 'Hi' });
  // A record opens under the name it was sealed with, and as a record, not as bytes.
  await expect(coordinator.openMessageLocalRecord(USER, 'another', sealed)).rejects.toThrow();
  await expect(coordinator.openMessageLocalBytes(USER, 'outbox', sealed)).rejects.toThrow();
});
