/** @jest-environment node */
import { createHash, randomBytes, randomUUID } from 'node:crypto';
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';

import { x25519 } from '@noble/curves/ed25519.js';

import { decryptNotificationPreviewWithKey, notificationEnvelope } from '../../../src/e2ee/messages/preview';
import {
  E2EE_VERSION,
  MESSAGE_RECOVERY_ENVELOPE_SCHEME,
  SESSION_ENVELOPE_SCHEME,
  toBase64,
} from '../../../src/e2ee/protocol';
import { testService, type TestService } from '../../testService';
import { openTestSocket } from '../../testSocket';
import { testPhone } from '../push/testPhone';
import { ATTACHMENT_FOLDER } from './messageRecord';
import { conversations } from './records';
import { newKey, testDevices, type TestDevice } from './testDevice';
import { newTestVault, setUpTestVault, signedVaultRequest } from './testVault';

const BACKFILL = '/api/messages/e2ee/recovery/backfill/';

let service: TestService;
let ana: TestDevice;
let ben: TestDevice;
let path: `/${string}/`;
// Each test gets a service of its own, so messages, devices and vaults don't carry over.
beforeEach(async () => {
  service = await testService();
  const devices = testDevices(service);
  [ana, ben] = [await devices.newRegisteredDevice('ana'), await devices.newRegisteredDevice('ben')];
  const both = [ana.userId, ben.userId];
  // The conversation of these two is already in the test data; nothing here creates it.
  const talk = service.data.table(conversations).find(({ memberIds }) => both.every((id) => memberIds.includes(id)))!;
  path = `/api/messages/conversations/${talk.id}/messages/`;
});
afterEach(() => service.stop());

/**
 * The ciphertexts are mere random bytes, which will do because the service stores them without
 * opening them.
 */
const bytes = (length: number) => toBase64(randomBytes(length));

const envelopeFor = ({ deviceId }: TestDevice) => {
  return { deviceId, scheme: SESSION_ENVELOPE_SCHEME, messageType: 0, ciphertext: bytes(80) };
};
/**
 * The epoch says which vault the envelope is for: 1 for the first one, 2 after a reset.
 */
const recoveryEnvelope = (userId: number, vaultEpoch: number) => ({
  userId,
  vaultEpoch,
  scheme: MESSAGE_RECOVERY_ENVELOPE_SCHEME,
  ephemeralPublicKey: newKey(),
  nonce: bytes(24),
  ciphertext: bytes(48),
});

/**
 * Ana is the sender by default. Lists are sent as JSON text, so the same fields fit both a JSON
 * body and the form of the attachment test. A vault is given as a person's device with an epoch,
 * and only the user id of that device is used.
 */
const newMessage = (devices = [ana, ben], vaults: [TestDevice, number][] = [], skipped: TestDevice[] = []) => ({
  clientMessageId: randomUUID() as string,
  encryptionVersion: E2EE_VERSION,
  senderDeviceId: ana.deviceId,
  eventType: 'message',
  ciphertext: bytes(60),
  cipherNonce: bytes(24),
  deviceEnvelopes: JSON.stringify(devices.map(envelopeFor)),
  notificationEnvelopes: '[]',
  recoveryEnvelopes: JSON.stringify(vaults.map(([{ userId }, epoch]) => recoveryEnvelope(userId, epoch))),
  skippedDeviceIds: JSON.stringify(skipped.map(({ deviceId }) => deviceId)),
});

test('a message is kept once, and each of its people gets what they can open', async () => {
  const message = newMessage();
  const sent = await ana.ask(`POST ${path}`, message);
  expect(sent).toMatchObject({
    status: 201,
    body: {
      clientMessageId: message.clientMessageId,
      ciphertext: message.ciphertext,
      sender: { id: ana.userId },
      senderIdentityKey: ana.registration.identityKey,
      senderSessionGeneration: 0,
      deviceEnvelopes: [{ deviceId: ana.deviceId }],
    },
  });
  expect(sent.body.id).toMatch(/^[0-9a-f-]{36}$/);
  // The same clientMessageId again gives the stored message back, not a second one.
  expect((await ana.ask(`POST ${path}`, message)).body).toEqual(sent.body);

  const { results } = (await ben.ask(`GET ${path}`)).body;
  expect(results.filter(({ id }: { id: string }) => id === sent.body.id)).toHaveLength(1);
  // The newest message comes first. Ben sees only his envelope of the two that Ana sent, and the
  // older plain message follows.
  expect(results[0]).toMatchObject({ id: sent.body.id, deviceEnvelopes: [{ deviceId: ben.deviceId }] });
  expect(results[1]).toMatchObject({ encryptionVersion: 'legacy_v1', body: 'Asking for my knees.' });
  // Somebody outside the conversation gets a 404, as if it did not exist.
  expect((await (await service.askAs('coach'))(`GET ${path}`)).status).toBe(404);
});

test('a message reaches all who belong to the conversation by now, and nobody else', async () => {
  const devices = testDevices(service);
  const status = async (message: object) => (await ana.ask(`POST ${path}`, message)).status;
  const [second, coach] = [await devices.newRegisteredDevice('ben'), await devices.newRegisteredDevice('coach')];
  // Ben's second device has no envelope and is not named as skipped, so the sender's list of
  // devices counts as outdated.
  expect(await ana.ask(`POST ${path}`, newMessage())).toMatchObject({
    status: 409,
    body: { code: 'message_delivery_directory_changed' },
  });
  expect(await status(newMessage([ana, ben], [], [second]))).toBe(201);
  // Every device of Ana and Ben is covered here. The envelope for the coach, who is not in the
  // conversation, is what gets it refused.
  expect(await status(newMessage([ana, ben, second, coach]))).toBe(409);
  await second.retire();
  // An envelope for a retired device is refused just like a missing one.
  expect(await status(newMessage([ana, ben, second]))).toBe(409);
  await ben.tell('suspend');
  // Ben's first device is suspended now, yet an envelope for it is still accepted.
  expect(await status(newMessage())).toBe(201);

  await setUpTestVault(ben);
  // As soon as Ben has a vault, a message without a recovery envelope for it is refused, and one
  // with epoch 1 goes through.
  expect(await status(newMessage())).toBe(409);
  expect(await status(newMessage([ana, ben], [[ben, 1]]))).toBe(201);
  // The sending device must belong to the person who asks; Ana can't send as Ben's.
  expect(await status({ ...newMessage([ana, ben], [[ben, 1]]), senderDeviceId: ben.deviceId })).toBe(404);
});

test('a message is shown on the phones of others, and each phone opens its own preview only', async () => {
  // The order matters below: index 0 is Ana's phone, 1 and 2 are Ben's. The secrets are kept so
  // that the test can open the previews itself.
  const phones = [ana, ben, await testDevices(service).newRegisteredDevice('ben')].map((device) => {
    const secret = randomBytes(32);
    return { device, secret, phone: testPhone(service), notificationPublicKey: toBase64(x25519.getPublicKey(secret)) };
  });
  const tabs: Awaited<ReturnType<(typeof phones)[number]['phone']['openTab']>>[] = [];
  for (const { device, phone } of phones) {
    await phone.register(device.ask, device.deviceId);
    tabs.push(await phone.openTab(true));
  }
  // The path begins with a slash, so the parts are '', 'api', 'messages', 'conversations' and then
  // the id at index 4.
  const conversationId = path.split('/')[4]!;
  // Each phone gets an envelope, Ana's too, so that a push missing on her phone can't be put down
  // to a missing preview.
  const send = (eventType: string) => {
    const envelopes = phones.map(({ device, notificationPublicKey }) => {
      const standing = { sessionGeneration: 0, oneTimeKey: null, isCurrentDevice: false, deliveryRequired: true };
      const recipient = { ...device.registration, ...standing, userId: device.userId, notificationPublicKey };
      return notificationEnvelope(recipient, conversationId, 'Coffee?');
    });
    const message = newMessage(phones.map(({ device }) => device));
    return ana.ask(`POST ${path}`, { ...message, eventType, notificationEnvelopes: JSON.stringify(envelopes) });
  };
  expect((await send('reaction')).status).toBe(201);
  expect((await send('message')).status).toBe(201);
  const [ofAna, ...ofBen] = await Promise.all(tabs.map((tab) => tab.pushes()));
  // Two messages were sent, but the reaction pushes nothing and the sender is left out: none for
  // Ana, one for each phone of Ben.
  expect([ofAna!.length, ...ofBen.map(({ length }) => length)]).toEqual([0, 1, 1]);

  const [first, second] = ofBen.map(([push]) => push!.data);
  expect(first).toMatchObject({ type: 'message', route: `/messages/${conversationId}`, senderUsername: 'ana' });
  // All values of the push data have to be strings, which is why the sending time goes out as
  // text.
  expect(Object.values(first!).filter((value) => typeof value !== 'string')).toEqual([]);
  expect(decryptNotificationPreviewWithKey(phones[1]!.secret, first)).toBe('Coffee?');
  expect(decryptNotificationPreviewWithKey(phones[2]!.secret, second)).toBe('Coffee?');
  // The other phone's key fails, which shows that the two phones of one person got different
  // envelopes.
  expect(() => decryptNotificationPreviewWithKey(phones[1]!.secret, second)).toThrow();

  await ben.ask('PATCH /api/push/preferences/', { messages: false });
  await send('message');
  // This phone's first push was already collected above, so the empty list means that nothing came
  // after Ben switched message pushes off.
  expect(await tabs[1]!.pushes()).toEqual([]);
});

test('everybody hears of a new message over their sockets, as they may open it', async () => {
  // A socket is opened with a ticket, which each person has to ask for as themselves.
  const listen = async ({ ask }: TestDevice) => {
    const { ticket, wsPath } = (await ask('POST /api/messages/socket-ticket/')).body;
    return openTestSocket(service, `${wsPath}?ticket=${ticket}`);
  };
  const [ofAna, ofBen] = [await listen(ana), await listen(ben)];
  // Counted beforehand, so that the test does not depend on how many unread messages the test data
  // holds.
  const unread = (await ben.ask('GET /api/messages/unread-count/')).body.count;
  const { body } = await ana.ask(`POST ${path}`, newMessage());
  expect(await ofAna.next({ type: 'message.created' })).toMatchObject({ message: body });
  // The frame is made for Ben: his envelope alone, his unread count, and otherOnline because Ana's
  // socket is open.
  expect(await ofBen.next({ type: 'message.created' })).toMatchObject({
    message: { id: body.id, deviceEnvelopes: [{ deviceId: ben.deviceId }] },
    conversation: { cryptoMode: E2EE_VERSION, lastMessage: { id: body.id }, otherOnline: true },
    totalUnreadCount: unread + 1,
  });
  await ana.ask(`POST ${path}`, { ...newMessage(), eventType: 'reaction' });
  // The reaction arrives as a frame of the same type, but the last message stays the earlier one
  // and the count does not rise a second time.
  expect(await ofBen.next({ type: 'message.created' })).toMatchObject({
    message: { eventType: 'reaction' },
    conversation: { lastMessage: { id: body.id } },
    totalUnreadCount: unread + 1,
  });
});

test('an encrypted file comes with its message, whole', async () => {
  const file = randomBytes(5000);
  const digest = createHash('sha256').update(file).digest('hex');
  // The digest is that of the whole file whatever content is sent, so a shortened file no longer
  // matches it.
  const send = (content: Uint8Array<ArrayBuffer>, message = newMessage()) => {
    const form = new FormData();
    const fields = { ...message, encryptedBlobId: randomUUID(), ciphertextSha256: digest };
    for (const [name, value] of Object.entries(fields)) form.append(name, value);
    form.append('attachment', new Blob([content]), 'file.bin');
    return ana.ask(`POST ${path}`, form);
  };
  expect((await send(new Uint8Array(file.subarray(1)))).status).toBe(400);
  // The file is right this time, but Ben's device has no envelope.
  expect((await send(new Uint8Array(file), newMessage([ana]))).status).toBe(409);
  // Neither refusal may leave a file behind. The folder may not exist yet, which counts as empty.
  expect(await readdir(join(service.dataDir, 'uploads', ATTACHMENT_FOLDER)).catch(() => [])).toEqual([]);
  const { attachments } = (await send(new Uint8Array(file))).body;
  const { rawPayload } = await service.app.inject(attachments[0].fileUrl);
  expect(rawPayload.equals(file)).toBe(true);
});

test('history that the present vault can’t open is listed until it has an envelope for it', async () => {
  const vault = await setUpTestVault(ana);
  const sent: string[] = [];
  for (let count = 0; count < 5; count += 1) {
    // Put in front, so that sent[0] is the newest, in the order in which the list gives them.
    sent.unshift((await ana.ask(`POST ${path}`, newMessage([ana, ben], [[ana, 1]]))).body.id);
  }
  const list = async (query: string) => (await ana.ask(`GET ${BACKFILL}?${query}`)).body;
  const idsOf = ({ results }: { results: { id: string }[] }) => results.map(({ id }) => id);
  // By default an envelope for Ana's vault after the reset, which has epoch 2.
  const entry = (messageId: string, epoch = 2, { userId } = ana) => {
    return { messageId, recoveryEnvelopes: [recoveryEnvelope(userId, epoch)] };
  };
  const add = (...entries: object[]) => ana.ask(`POST ${BACKFILL}`, { entries });
  // Each message has an envelope for the present vault, so there is nothing to list.
  expect(await list('limit=1')).toEqual({ results: [], nextCursor: '' });

  const reset = signedVaultRequest(ana, 'reset', newTestVault().payload, vault);
  await ana.ask('POST /api/messages/e2ee/recovery/reset/', reset);
  // After the reset all five messages have envelopes of epoch 1 only and are listed, two at a
  // time.
  const first = await list('limit=2');
  expect(idsOf(first)).toEqual(sent.slice(0, 2));
  // The old envelope comes along, so that a device which still has the former key can open it and
  // seal the message anew.
  expect(first.results[0].recoveryEnvelopes).toMatchObject([{ vaultEpoch: 1 }]);

  // The last one listed is recovered meanwhile, the other one can't be opened: the list goes on behind both.
  expect((await add(entry(sent[1]!))).status).toBe(200);
  const second = await list(`limit=2&cursor=${first.nextCursor}`);
  expect(idsOf(second)).toEqual(sent.slice(2, 4));
  const last = await list(`limit=2&cursor=${second.nextCursor}`);
  // Five messages make pages of 2, 2 and 1; the empty cursor says that nothing follows.
  expect([idsOf(last), last.nextCursor]).toEqual([sent.slice(4), '']);

  // Three ways to be wrong: the old epoch, another person's envelope, and a message that does not
  // exist.
  for (const wrong of [entry(sent[2]!, 1), entry(sent[2]!, 2, ben), entry(randomUUID())]) {
    const refused = await add(entry(sent[0]!), wrong);
    expect(refused).toMatchObject({ status: 409, body: { code: 'message_recovery_envelope_conflict' } });
  }
  // A correct entry for sent[0] went along with each wrong one. That it is still listed shows that
  // a batch is taken whole or not at all.
  expect(idsOf(await list('limit=1'))).toEqual([sent[0]]);
  expect((await ana.ask(`GET ${BACKFILL}?cursor=1:${sent[0]}`)).status).toBe(400);

  // This one was recovered above. A second envelope for the same epoch has other random bytes, so
  // an unchanged record proves that the first was kept.
  const known = (await ana.ask(`GET ${path}`)).body.results.find(({ id }: { id: string }) => id === sent[1]);
  await add(entry(sent[1]!));
  expect((await ana.ask(`GET ${path}`)).body.results).toContainEqual(known);
  // The other four complete the history, and the list is empty again.
  await add(...[0, 2, 3, 4].map((index) => entry(sent[index]!)));
  expect(await list('')).toEqual({ results: [], nextCursor: '' });
});
