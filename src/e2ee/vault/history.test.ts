/** @jest-environment node */
import { randomUUID } from 'node:crypto';

import { usePhones } from '@/testing/usePhones';

import { conversationsOf } from '../../../service/areas/messages/records';

// Jest lifts this call above the imports, so the factory fetches its replacement itself and can't
// use anything imported here.
jest.mock('@/native/olm', () => jest.requireActual('@/testing/quickOlm'));

/**
 * The exports of three modules are merged into one object for each phone; if two had the same
 * name, the later module's would win.
 */
const { newPhone, service, userId } = usePhones('ana', async () => ({
  ...(await import('../operations')),
  ...(await import('./backfill/run')),
  ...(await import('@/core/api/client')),
}));
type Phone = Awaited<ReturnType<typeof newPhone>>;

const PASSWORD = 'finch quarry tumble oboe';

/**
 * A function and not a constant, because the service and the user are looked up at the time of
 * each call.
 */
const messagesPath = () => `/api/messages/conversations/${conversationsOf(service().data, userId())[0]!.id}/messages/`;

async function send(phone: Phone, text: string): Promise<void> {
  const conversationId = conversationsOf(service().data, userId())[0]!.id;
  const clientMessageId = randomUUID();
  const payload = { version: 1, eventType: 'message', text };
  const envelope = await phone.encryptMessagePayload({ userId: userId(), conversationId, clientMessageId, payload });
  const lists = ['deviceEnvelopes', 'notificationEnvelopes', 'recoveryEnvelopes', 'skippedDeviceIds'] as const;
  // The four lists go out as JSON strings. They are spread after the envelope so that they replace
  // its arrays of the same names.
  await phone.client.post(messagesPath(), {
    ...envelope,
    clientMessageId,
    ...Object.fromEntries(lists.map((name) => [name, JSON.stringify(envelope[name])])),
  });
}

/** What the phone can read, newest first. */
async function readHistory(phone: Phone): Promise<unknown[]> {
  const { data } = await phone.client.get<{ results: { ciphertext?: string }[] }>(messagesPath());
  const encrypted = data.results.filter(({ ciphertext }) => ciphertext);
  // A message that can't be read turns into its error code instead of rejecting. One failure
  // therefore doesn't hide the rest, and texts and codes stay in the order of the messages.
  return Promise.all(
    encrypted.map((message) =>
      phone.decryptMessagePayload(userId(), message).then(
        ({ text }) => text,
        ({ code }) => code,
      ),
    ),
  );
}

it('brings messages from before a vault, and from before its rotation, to a new phone', async () => {
  // Somebody else has to be there to read what is sent.
  const { ensureMessageE2ee } = await newPhone('ben');
  await ensureMessageE2ee(2);
  const first = await newPhone();
  await send(first, 'before the vault');
  await first.setupMessageRecovery(userId(), PASSWORD);
  await send(first, 'with the vault');
  // The first message was sent when there was no vault to seal it to, so it has to be brought in
  // afterwards for other phones to read it.
  await first.backfillMessageRecovery(userId());

  const second = await newPhone();
  expect(await readHistory(second)).toEqual(['message_recovery_locked', 'message_recovery_locked']);
  await second.unlockMessageRecovery(userId(), 'strong_passphrase_v1', PASSWORD);
  expect(await readHistory(second)).toEqual(['with the vault', 'before the vault']);

  // The second phone rotates the vault, not the one that made it, so this also shows that an
  // unlocked phone can do so.
  await second.resetMessageRecovery(userId(), PASSWORD);
  await send(second, 'after the rotation');
  await second.backfillMessageRecovery(userId());
  // The third phone only ever opens the newest vault, yet has to read messages from all three
  // stages.
  const third = await newPhone();
  await third.unlockMessageRecovery(userId(), 'strong_passphrase_v1', PASSWORD);
  const all = ['after the rotation', 'with the vault', 'before the vault'];
  // The first phone has done nothing since its backfill and must still read what was sent after
  // the rotation.
  for (const phone of [third, second, first]) expect(await readHistory(phone)).toEqual(all);
});
