/*
 * Writes and reads whole messages between this device and a friend, with a played server in
 * between. The setup before each test drops the memory and starts over. Within a test,
 * deactivateMessageE2eeMemory drops the memory alone, so whatever is read afterwards has to come
 * from storage or from the server. Several tests change the server's answers or the message
 * halfway, and the order of their steps is part of what they check.
 */
import { keyValue } from '@/native/keyValue';
import { storedItems } from '@/native/keyValue/fake';
import { json, settle } from '@/testing/answers';
import { CONVERSATION, createFriend, playServer, USER } from '@/testing/messageServer';
import { startOver } from '@/testing/startOver';

import { writeSealedRecoveryLocal } from '../device/sealing';
import { RECOVERY_UNLOCKED, SESSION_REPAIR } from '../device/storageKeys';
import { fromBase64, textOf, toBase64 } from '../protocol/bytes';
import { contexts, open, publicKeyOf } from '../protocol/sealing';
import { deactivateMessageE2eeMemory } from '../runtime/current';
import { ensureMessageE2ee, stateFor } from '../runtime/prepare';
import { decryptMessagePayload, encryptMessagePayload } from './payloads';
import { decryptNotificationPreviewWithKey } from './preview';
import { sealMessageRecoveryEnvelope } from './recoveryEnvelopes';

/**
 * One key pair serves both as the friend's notification key and as the key of the recovery vaults.
 */
const secret = new Uint8Array(32).fill(7);
const publicKey = toBase64(publicKeyOf(secret));
const hello = { version: 1, eventType: 'message', body: 'Hello' };

async function meetFriend() {
  const friend = await createFriend();
  friend.published.notificationPublicKey = publicKey;
  const server = playServer(friend);
  await ensureMessageE2ee(USER);
  return { friend, server };
}
const send = (clientMessageId: string) =>
  encryptMessagePayload({ userId: USER, conversationId: CONVERSATION, clientMessageId, payload: hello });

beforeEach(async () => {
  await deactivateMessageE2eeMemory();
  startOver(USER);
});

it('writes what the friend, the own device and every vault can open', async () => {
  const { friend, server } = await meetFriend();
  friend.vaults = [
    { userId: 2, epoch: 1, recoveryPublicKey: publicKey },
    { userId: 3, epoch: 0, recoveryPublicKey: publicKey },
  ];
  // Of the two vaults, at epochs 1 and 0, a single one is expected to get an envelope.
  const sent = await send('client-a');
  // The own device's envelope comes first and needs no session; the friend's is the second, which
  // is read below.
  expect(sent.deviceEnvelopes.map(({ scheme }) => scheme)).toEqual(['local_xchacha_v1', 'olm_v1']);
  expect(sent.recoveryEnvelopes).toHaveLength(1);
  const key = await friend.read(
    {
      deviceId: server.device().deviceId as string,
      identityKey: server.device().identityKey as string,
      sessionGeneration: 0,
    },
    sent.deviceEnvelopes[1]!,
    'message-a',
  );
  // The text opens only under the conversation and the client id that it was sealed for.
  const context = contexts.content({ conversationId: CONVERSATION, clientMessageId: 'client-a' });
  const text = open(fromBase64(key), fromBase64(sent.cipherNonce), context, fromBase64(sent.ciphertext));
  expect(JSON.parse(textOf(text))).toEqual({ ...hello, attachment: null });

  const [preview] = sent.notificationEnvelopes;
  const push = {
    conversationId: CONVERSATION,
    encryptedPreviewEphemeralKey: preview!.ephemeralPublicKey,
    encryptedPreviewNonce: preview!.nonce,
    encryptedPreviewCiphertext: preview!.ciphertext,
  };
  expect(decryptNotificationPreviewWithKey(secret, push)).toBe('Hello');
  // The same preview under another conversation must not open.
  expect(() => decryptNotificationPreviewWithKey(secret, { ...push, conversationId: 'another' })).toThrow();

  const own = { ...sent, id: 'message-a', conversation: CONVERSATION, clientMessageId: 'client-a' };
  expect(await decryptMessagePayload(USER, own)).toMatchObject(hello);
  // The session stands by now, so no further one-time key is asked for.
  await send('client-b');
  // The first send asks twice, for the list and then for a one-time key of the friend. The second
  // send needs the list alone.
  expect(server.sent('/recipients/').map(({ missingDeviceIds }) => missingDeviceIds)).toEqual([[], ['friend'], []]);
});

it('reads messages in any order, twice at once, and without a session later on', async () => {
  const { friend, server } = await meetFriend();
  const oneTimeKey = server.takeOneTimeKey();
  const messages = [];
  for (const body of ['a', 'b', 'c']) messages.push(await friend.send(server, { ...hello, body }, oneTimeKey));
  // Every message is in here twice, and the newest comes first. Opening one uses up its session
  // key, so a second call for it has to find the content key that the first has kept.
  const newestFirst = [...messages, ...messages].reverse();
  const read = await Promise.all(newestFirst.map((message) => decryptMessagePayload(USER, message)));
  expect(read.map(({ body }) => body)).toEqual(['c', 'b', 'a', 'c', 'b', 'a']);

  // Reading leaves some work running that nobody awaits, such as registering the device again; it
  // should end before the memory goes.
  await settle();
  await deactivateMessageE2eeMemory();
  // Without an envelope for this device, the key kept in storage is what opens the message.
  const withoutEnvelopes = { ...messages[0]!, deviceEnvelopes: [] };
  expect(await decryptMessagePayload(USER, withoutEnvelopes)).toMatchObject({ body: 'a' });
  await deactivateMessageE2eeMemory();
  // The kept key is found by the message id alone, so it is the other conversation that stops this
  // one. The memory is dropped first, so that no earlier result can answer.
  await expect(decryptMessagePayload(USER, { ...messages[0]!, conversation: 'another' })).rejects.toThrow();
});

it('believes no sender whom the list of devices contradicts, and begins no repair for that', async () => {
  const { friend, server } = await meetFriend();
  const message = await friend.send(server, hello, server.takeOneTimeKey());
  // Each copy changes one thing: the user who is said to have sent it, or the identity key of the
  // device.
  for (const forged of [{ sender: { id: 3 } }, { senderIdentityKey: publicKey }]) {
    const reading = decryptMessagePayload(USER, { ...message, ...forged });
    await expect(reading).rejects.toMatchObject({ code: 'message_sender_mismatch' });
  }
  // A device that was never listed gives no sender at all. That ends the reading before any
  // session is tried, hence the other code and no repair.
  const removed = decryptMessagePayload(USER, { ...message, senderDeviceId: 'removed' });
  await expect(removed).rejects.toMatchObject({ code: 'message_crypto_session_unavailable' });
  expect(server.sent('/session-reset/')).toEqual([]);
  // The refused copies have not used up the one-time key, so the genuine message still opens.
  expect(await decryptMessagePayload(USER, message)).toMatchObject(hello);
});

it('reads what a device has written that was removed since, and nothing that it never heard of', async () => {
  const { friend, server } = await meetFriend();
  const first = await friend.send(server, hello, server.takeOneTimeKey());
  // Without a one-time key it continues the session that the first message begins.
  const second = await friend.send(server, { ...hello, body: 'Bye' }, null);
  // Reading the first one sets up the session and stores the friend's device among the named ones.
  await decryptMessagePayload(USER, first);
  await deactivateMessageE2eeMemory();
  // From here on the server names no device, so only the stored names can vouch for the sender.
  server.before['/recipients/'] = () => json({ ready: true, devices: [] });
  const forged = { ...second, senderIdentityKey: publicKey };
  await expect(decryptMessagePayload(USER, forged)).rejects.toMatchObject({ code: 'message_sender_mismatch' });
  expect(await decryptMessagePayload(USER, second)).toMatchObject({ body: 'Bye' });
});

it('reads through the recovery vault what was not meant for this device, once that is unlocked', async () => {
  const { friend, server } = await meetFriend();
  const message = await friend.send(server, hello, server.takeOneTimeKey());
  const { clientMessageId } = message;
  message.deviceEnvelopes = [];
  const unlock = () => decryptMessagePayload(USER, message);
  await expect(unlock()).rejects.toMatchObject({ code: 'message_device_envelope_missing' });

  const recipient = { userId: USER, epoch: 1, suite: '', recoveryPublicKey: publicKey };
  // It has to be the key under which the friend's message is encrypted, or the last reading would
  // not give its text.
  const contentKey = new Uint8Array(32).fill(1);
  // The first envelope belongs to another message and does not open, so the search has to go on to
  // the second.
  message.recoveryEnvelopes = [
    sealMessageRecoveryEnvelope({ contentKey, recipient, conversationId: CONVERSATION, clientMessageId: 'another' }),
    sealMessageRecoveryEnvelope({ contentKey, recipient, conversationId: CONVERSATION, clientMessageId }),
  ];
  // There are envelopes for the user now, but no unlocked vault to open them with, and the code
  // changes accordingly.
  await expect(unlock()).rejects.toMatchObject({ code: 'message_recovery_locked' });

  // Both entries have the same public key, but only the second has the private key that fits. The
  // first must not end the search.
  const keys = [publicKey, toBase64(secret)].map((privateKey) => ({ publicKey, privateKey, createdAt: '' }));
  await writeSealedRecoveryLocal(await stateFor(USER), RECOVERY_UNLOCKED, 'unlocked', { bundle: { version: 1, keys } });
  await deactivateMessageE2eeMemory();
  expect(await unlock()).toMatchObject(hello);
});

it('begins new sessions once for a message that none opens, and goes on after a crash', async () => {
  const { friend, server } = await meetFriend();
  await decryptMessagePayload(USER, await friend.send(server, hello, server.takeOneTimeKey()));
  // Sent in the running session but left unread until the end of the test, after the sessions were
  // replaced.
  const broken = await friend.send(server, hello, null);
  const rubbish = {
    ...broken,
    deviceEnvelopes: [{ ...broken.deviceEnvelopes[0]!, messageType: 0, ciphertext: 'AAAA' }],
  };

  // The server fails in the middle of the repair. Its record must stay in storage, or nothing
  // would know later that it has to be finished.
  server.before['/session-reset/'] = () => json({}, 503);
  await expect(decryptMessagePayload(USER, rubbish)).rejects.toThrow();
  expect(storedItems.has(`${SESSION_REPAIR}${USER}`)).toBe(true);

  server.before['/session-reset/'] = ({ operationId }) => json({ operationId, sessionGeneration: 1 });
  server.before['/devices/'] = () => json({ sessionGeneration: 1, oneTimeKeyCount: 40 });
  await deactivateMessageE2eeMemory();
  // Preparing the state anew takes up the unfinished repair.
  const state = await stateFor(USER);
  const [first, second] = server.sent('/session-reset/');
  // The repeated request equals the first, operationId included, so the server can tell that it is
  // the same repair.
  expect(second).toEqual(first);
  expect(state.sessionGeneration).toBe(1);
  expect(Object.keys(server.device().oneTimeKeys as object)).toHaveLength(40);
  expect(await keyValue.getItem(`${SESSION_REPAIR}${USER}`)).toBeNull();

  // Dated long after the repair, it cannot pass for a message from before it. It still fails, but
  // no third request goes out: the two are the failed one and its repetition.
  const later = { ...rubbish, createdAt: '2099-01-01T00:00:00Z' };
  await expect(decryptMessagePayload(USER, later)).rejects.toMatchObject({
    code: 'message_crypto_session_unavailable',
  });
  expect(server.sent('/session-reset/')).toHaveLength(2);
  // What was under way when the sessions ended still opens.
  expect(await decryptMessagePayload(USER, broken)).toMatchObject(hello);
});
