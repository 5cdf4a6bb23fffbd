/*
 * Checks, against a played message server and the fake key-value store, when a conversation counts
 * as changed or as verified. Each look fetches the recipients again and compares their fingerprint
 * with the stored marks, so the steps of the first test build on one another and can't be
 * reordered.
 */
import { storedItems } from '@/native/keyValue/fake';
import { json } from '@/testing/answers';
import { CONVERSATION, createFriend, playServer, USER } from '@/testing/messageServer';
import { startOver } from '@/testing/startOver';

import { deactivateMessageE2eeMemory } from '../runtime/current';
import { acknowledgeConversationDevices, getConversationEncryptionInfo } from './safetyNumber';

const look = () => getConversationEncryptionInfo(USER, CONVERSATION);

beforeEach(async () => {
  await deactivateMessageE2eeMemory();
  startOver(USER);
});

it('tells of every changed key and vault until the user has seen it, and of a comparison while it holds', async () => {
  const friend = await createFriend();
  playServer(friend);
  const first = await look();
  expect(first).toMatchObject({ ready: true, deviceCount: 2, devicesChanged: false, verified: false });
  // Twelve groups of five hex digits, 60 digits in all.
  expect(first.safetyNumber).toMatch(/^([0-9A-F]{5} ){11}[0-9A-F]{5}$/);
  await acknowledgeConversationDevices(USER, CONVERSATION, first.fingerprint, true);
  expect(await look()).toEqual({ ...first, verified: true });

  friend.published.signingKey = 'another';
  const rekeyed = await look();
  expect(rekeyed).toMatchObject({ devicesChanged: true, verified: false });
  // Without the fourth argument only the seen mark moves. The verified mark still holds the first
  // fingerprint, so `verified` stays false.
  await acknowledgeConversationDevices(USER, CONVERSATION, rekeyed.fingerprint);
  expect(await look()).toEqual({ ...rekeyed, devicesChanged: false });

  friend.vaults = [{ userId: 2, epoch: 1, recoveryPublicKey: 'vault' }];
  const withVault = await look();
  expect(withVault).toMatchObject({ devicesChanged: true, verified: false });
  // An entry of epoch 0 must leave the fingerprint as it was.
  friend.vaults.push({ userId: 3, epoch: 0, recoveryPublicKey: 'none' });
  expect((await look()).fingerprint).toBe(withVault.fingerprint);
});

it('keeps nothing of a conversation in which not everybody is ready', async () => {
  playServer().before['/recipients/'] = () => json({ ready: false, devices: [{ deviceId: 'a', userId: 2 }] });
  expect(await look()).toMatchObject({ ready: false, safetyNumber: '', deviceCount: 0 });
  // The early return for `ready: false` comes before the seen mark is written.
  expect([...storedItems.keys()].filter((name) => name.includes('safety'))).toEqual([]);
});
