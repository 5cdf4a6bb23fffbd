/** @jest-environment node */
import { STRONG_PASSPHRASE_KIND } from '@/e2ee/protocol';
import { usePhones } from '@/testing/usePhones';

import { fillConversation } from './fill';
import { newReader } from './readers';

// The real one takes seconds for each password here.
jest.mock('@/native/olm/argon2id', () => ({
  // The same password gives the same key: 'word' becomes 32 bytes of 4. So the vault key that
  // newReader wraps can be unwrapped again.
  argon2id: (password: Uint8Array) => new Uint8Array(32).fill(password.length),
}));

const phones = usePhones('ana', () => import('@/e2ee/operations'));

it('gives a conversation that a new phone opens with the recovery password', async () => {
  const service = phones.service();
  const people = [await newReader(service, 'ana', 'word'), await newReader(service, 'ben', 'word')] as const;
  const id = await fillConversation(service, people, 70);

  const phone = await phones.newPhone();
  const userId = phones.userId();
  await phone.ensureMessageE2ee(userId);
  await phone.unlockMessageRecovery(userId, STRONG_PASSPHRASE_KIND, 'word');
  const ana = await service.askAs('ana');
  // Reactions are entries of their own, so the page needs room for more than the 70 messages. At
  // about 6 reactions for 100 messages, some 4 come on top.
  const { results } = (await ana(`GET /api/messages/conversations/${id}/messages/?page_size=100`)).body;
  const payloads = await Promise.all(results.map((message: object) => phone.decryptMessagePayload(userId, message)));
  const kinds = new Set(payloads.map(({ eventType, kind }) => (eventType === 'message' ? kind : eventType)));
  expect(kinds).toEqual(new Set(['text', 'image', 'voice', 'pdf', 'shared_exercise', 'reaction']));
  // The count given to fillConversation is of messages alone, so reactions are left out before
  // counting.
  expect(payloads.filter(({ eventType }) => eventType === 'message')).toHaveLength(70);
});
