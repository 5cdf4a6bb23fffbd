/*
 * Follows message notifications from the push to the phone's list, the stored lines and the
 * acknowledgement to the server. Most tests call the exported functions directly with the data of
 * `push` and then look into the fakes for shown notifications, stored items and sent requests.
 * Calls made at the same time show the effect of the shared turn: changes to notifications happen
 * one after another, while the wait for the server lies outside it.
 */
import { setStoredToken } from '@/core/session/tokens';
import { activateMessageE2eeUserForNotifications, secureRandomKey } from '@/e2ee/device/secrets';
import { NOTIFICATION_KEY, SELF_KEY } from '@/e2ee/device/storageKeys';
import { notificationEnvelope } from '@/e2ee/messages/preview';
import type { MessageDeviceRecord } from '@/e2ee/messages/recipients';
import { fromBase64, toBase64 } from '@/e2ee/protocol/bytes';
import { publicKeyOf } from '@/e2ee/protocol/sealing';
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { sentRequests } from '@/native/http/fake';
import { storedItems } from '@/native/keyValue/fake';
import { playedNotifications, shownNotifications } from '@/native/localNotifications/fake';
import { answerLater, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import {
  clearMessageNotification,
  displayMessageNotification,
  forgetNotifications,
  handleMessageNotificationBackgroundEvent,
} from './messageNotifications';
import { consumePendingMessageRoute } from './parkedRoute';

const push = (fields: object = {}) => ({
  type: 'message',
  conversationId: 'a',
  deliveryId: 'd1',
  senderName: 'Ben',
  preview: 'Hi',
  sentAt: '1000',
  route: '/messages/a',
  ...fields,
});
const linesOf = (id: string) => shownNotifications.get(id)!.conversation!;
/**
 * Settles first, so that requests still under way are counted.
 */
const acknowledged = async () => {
  await settle();
  return sentRequests
    .filter(({ url }) => url.endsWith('/push/deliveries/ack/'))
    .map(({ body }) => JSON.parse(String(body)));
};

beforeEach(() => {
  startOver();
  // Some tests make the display fail; left in place, that would reach the tests after them.
  playedNotifications.failure = undefined;
});

test('a conversation has one notification with its last eight lines, in the order in which they came', async () => {
  const texts = Array.from({ length: 9 }, (_, index) => `Line ${index + 1}`);
  await Promise.all(texts.map((preview, index) => displayMessageNotification(push({ preview, deliveryId: index }))));
  expect([...shownNotifications.keys()]).toEqual(['messages-a', 'messages-summary']);
  expect(linesOf('messages-a').map(({ text }) => text)).toEqual(texts.slice(1));
  expect(storedItems.get('@messageNotifCache:a')).not.toContain('Line 1"');
  expect(await acknowledged()).toHaveLength(9);
});

// Each row takes fields away to reach the next fallback: the sender's name, then the username with
// an @, then "New message"; an empty preview becomes "Sent you a message". Only the fields named
// in the row are compared.
test.each([
  [{}, { text: 'Hi', senderName: 'Ben', timestamp: 1000 }],
  [
    { senderName: '', senderUsername: 'ben', preview: '' },
    { text: 'Sent you a message', senderName: '@ben' },
  ],
  [
    { senderName: undefined, avatarUrl: 'https://a.test/b.jpg' },
    { senderName: 'New message', avatarUrl: expect.stringMatching(/a.test/) },
  ],
  // Nobody can open it here; what stands beside it in the clear isn't shown in its place.
  [{ encryptionVersion: 'e2ee_olm_v1', encryptedPreviewCiphertext: 'AAAA' }, { text: 'New encrypted message' }],
])('a push with %j shows %j', async (fields, line) => {
  await displayMessageNotification(push(fields));
  expect(linesOf('messages-a')).toEqual([expect.objectContaining(line)]);
});

test('an encrypted preview opens here, and does not lie open on the device', async () => {
  const key = await secureRandomKey(NOTIFICATION_KEY, 1);
  await secureRandomKey(SELF_KEY, 1);
  await activateMessageE2eeUserForNotifications(1);
  const device = { deviceId: 'mine', notificationPublicKey: toBase64(publicKeyOf(fromBase64(key))) };
  // Seals the text for this device's public key, as a sender would. The clear `preview` is empty,
  // so a text that shows can only come from decryption.
  const pushWith = (preview: string) => {
    const sealed = notificationEnvelope(device as MessageDeviceRecord, 'a', preview)!;
    return push({
      preview: '',
      encryptionVersion: 'e2ee_olm_v1',
      encryptedPreviewEphemeralKey: sealed.ephemeralPublicKey,
      encryptedPreviewNonce: sealed.nonce,
      encryptedPreviewCiphertext: sealed.ciphertext,
    });
  };
  await displayMessageNotification(pushWith('Meet me at six'));
  await displayMessageNotification(pushWith('At the gate'));
  expect(linesOf('messages-a').map(({ text }) => text)).toEqual(['Meet me at six', 'At the gate']);
  // Looks through the keys and values of the whole storage, not just the lines of this
  // conversation.
  expect(JSON.stringify([...storedItems])).not.toMatch(/six|gate/);
});

test('the server hears why a notification could not be shown', async () => {
  playedNotifications.failure = new Error('x'.repeat(600));
  await displayMessageNotification(push());
  await displayMessageNotification(push({ deliveryId: '' }));
  // One entry for two failures: the message of 600 characters is cut to 500, and the push without
  // a delivery id has nothing to acknowledge.
  expect(await acknowledged()).toEqual([{ deliveryId: 'd1', error: 'x'.repeat(500) }]);
  playedNotifications.failure = undefined;
  await displayMessageNotification(push({ preview: 'And now' }));
  // Lines are stored before the display is tried, so the two that failed appear with the next one
  // that works.
  expect(linesOf('messages-a').map(({ text }) => text)).toEqual(['Hi', 'Hi', 'And now']);
});

test('a push is done with only when the server knows, since a phone then ends the app; the next is shown meanwhile', async () => {
  const waiting = answerLater();
  const isOver = jest.fn();
  const first = displayMessageNotification(push()).then(isOver);
  const second = displayMessageNotification(push({ preview: 'And now' }));
  await settle();
  // Both are shown although neither acknowledgement has an answer: `displayMessageNotification`
  // waits for it only after giving up its turn. Waiting within the turn would leave one line here.
  expect(linesOf('messages-a')).toHaveLength(2);
  expect(isOver).not.toHaveBeenCalled();
  waiting.forEach(({ answer }) => answer({}));
  await Promise.all([first, second]);
});

test('the summary goes with the last conversation', async () => {
  await displayMessageNotification(push());
  await displayMessageNotification(push({ conversationId: 'b' }));
  await clearMessageNotification('a');
  // A map keeps the place of a key that is set again: the summary came right after "a", was shown
  // again with "b", and so stands before it.
  expect([...shownNotifications.keys()]).toEqual(['messages-summary', 'messages-b']);
  await clearMessageNotification('b');
  // The summary belongs to the group itself, so it is left out when looking for remaining
  // conversations; otherwise it would keep itself alive.
  expect(shownNotifications.size).toBe(0);
  expect(storedItems.size).toBe(0);
});

test('a press in the background parks its route for one opening; a dismissal only forgets the lines', async () => {
  await displayMessageNotification(push());
  const notification = { id: 'messages-a', data: push() };
  // The data has the same route as in the press below, so the type of the event alone decides
  // whether it is parked.
  await handleMessageNotificationBackgroundEvent({ type: 'dismissed', notification });
  expect(storedItems.size).toBe(0);
  await handleMessageNotificationBackgroundEvent({ type: 'pressed', notification });
  expect(await consumePendingMessageRoute()).toBe('/messages/a');
  expect(await consumePendingMessageRoute()).toBeNull();
});

test('the end of a session leaves nothing to the next person, not even what was just being shown', async () => {
  await displayMessageNotification(push());
  await handleMessageNotificationBackgroundEvent({ type: 'pressed', notification: { id: 'messages-a', data: push() } });
  await setStoredToken('kept', 'yes');
  // Both calls note the viewer at once, before the reset below, and ask again when their turn
  // comes.
  const underway = [displayMessageNotification(push({ preview: 'Late' })), displayMessageNotification(push())];
  resetInMemoryAccountState();
  // Waits for its turn behind the two calls, so it also removes what one of them may already have
  // shown or stored.
  await forgetNotifications();
  await Promise.all(underway);
  expect(shownNotifications.size).toBe(0);
  expect(storedItems.size).toBe(0);
});
