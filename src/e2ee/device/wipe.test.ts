/*
 * Checks what is left in the fake stores after one user is wiped, and when a stored device can be
 * woken or put to sleep. Each test prepares its users with `ensureMessageE2ee` against a played
 * server and then calls the device functions directly. Memory and stores are reset before each
 * test, so whole stores can be compared.
 */
import { keyValue } from '@/native/keyValue';
import { storedItems } from '@/native/keyValue/fake';
import { storedSecrets } from '@/native/secureStore/fake';
import { json } from '@/testing/answers';
import { playServer } from '@/testing/messageServer';
import { startOver } from '@/testing/startOver';

import { deactivateMessageE2eeMemory } from '../runtime/current';
import { ensureMessageE2ee } from '../runtime/prepare';
import { logoutMessageE2eeUser } from './leaving';
import { nativeOlmRemovalMarkerKey } from './storageKeys';
import { resumeStoredMessageDevice, suspendStoredMessageDevice } from './storedDevice';

beforeEach(async () => {
  await deactivateMessageE2eeMemory();
  startOver(1);
});

const WIPE = { revokeDevice: false, wipeLocal: true };
const messageId = '3f2b6c1e-9d0c-4a4e-8a51-0242ac120002';

it("removes all keys of a user, and none of another user's", async () => {
  playServer();
  await ensureMessageE2ee(12);
  // These names begin like those of user 1: `…content-key:12` starts with `…content-key:1`, so a
  // removal by bare prefix would take them too.
  const others = [
    [`@message-e2ee-content-key:12${messageId}`, 'key'],
    ['@message-e2ee-safety-seen:12:a', 'seen'],
  ] as const;
  const own = [
    `@message-e2ee-content-key:1${messageId}`,
    '@message-e2ee-safety-seen:1:a',
    '@kavel-message-outbox-v2:1',
  ];
  for (const [name, text] of others) await keyValue.setItem(name, text);
  const secretsOfOther = new Map(storedSecrets);
  await ensureMessageE2ee(1);
  for (const name of own) await keyValue.setItem(name, 'own');

  await logoutMessageE2eeUser(1, WIPE);
  expect([...storedItems]).toEqual(others);
  // Preparing user 1 made it the active user, and its wipe forgets that entry, so it doesn't go
  // back to user 12.
  secretsOfOther.delete('messageE2eeActiveUser');
  expect(new Map(storedSecrets)).toEqual(secretsOfOther);
});

it('wakes and sleeps only as a device that there is, and finishes a removal first', async () => {
  const server = playServer();
  expect(await resumeStoredMessageDevice(1)).toBe(false);
  await ensureMessageE2ee(1);
  expect(await resumeStoredMessageDevice(1)).toBe(true);
  // A 409 means an unknown device to the heartbeat, but not to the suspension, which throws it on.
  server.before['/heartbeat/'] = () => json({}, 409);
  server.before['/suspend/'] = () => json({}, 409);
  expect(await resumeStoredMessageDevice(1)).toBe(false);
  await expect(suspendStoredMessageDevice(1)).rejects.toThrow();

  const accountId = `1:${server.device().installationId as string}`;
  // With this marker the lookup finishes the removal and finds no device, so no heartbeat is sent.
  await keyValue.setItem(nativeOlmRemovalMarkerKey(accountId), JSON.stringify({ version: 1, accountId }));
  const asked = server.sent('/heartbeat/').length;
  expect(await resumeStoredMessageDevice(1)).toBe(false);
  expect(server.sent('/heartbeat/')).toHaveLength(asked);
  expect(storedItems.has(nativeOlmRemovalMarkerKey(accountId))).toBe(false);
});
