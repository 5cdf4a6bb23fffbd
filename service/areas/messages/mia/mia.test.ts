/** @jest-environment node */
import { randomUUID } from 'node:crypto';

import { usePhones } from '@/testing/usePhones';

import { findPerson } from '../../people/records';
import { conversations } from '../records';
import { isListening, listenFor, type Frame } from '../live';
import { startMia } from './mia';

const phones = usePhones('ana', () => import('@/e2ee/operations'));

it('reads, types and answers, also after a restart', async () => {
  const service = phones.service();
  const mia = findPerson(service.data, 'mia')!;
  const ana = await service.askAs('ana');
  const anaId = phones.userId();
  const start = async () => {
    // At this pace her pauses take a tenth of their time: for "Hey you!", 600 + 600 + 8 × 20 ms
    // become 136 ms.
    const end = startMia({ ...service, random: () => 0, pace: 0.1 });
    // `startMia` returns before her device is registered. A message written before she listens
    // would take the way through the unread conversations instead.
    while (!isListening(service.data, mia.id)) await new Promise(setImmediate);
    return end;
  };
  const frames: Frame[] = [];
  const stopListening = listenFor(service.data, anaId, (frame) => void frames.push(frame));
  let endMia = await start();
  const { id } = service.data.table(conversations).find(({ memberIds }) => {
    return memberIds.includes(mia.id) && memberIds.includes(anaId);
  })!;
  const path = `/api/messages/conversations/${id}/messages/` as const;

  const phone = await phones.newPhone();
  await phone.ensureMessageE2ee(anaId);
  const write = async (body: string) => {
    // Emptied before each message, or `answer` would find the reply to the one before.
    frames.length = 0;
    const clientMessageId = randomUUID();
    const payload = { version: 1, eventType: 'message', kind: 'text', body };
    const { encryptedAttachment: _, ...sealed } = await phone.encryptMessagePayload({
      userId: anaId,
      conversationId: id,
      clientMessageId,
      payload,
    });
    // The route takes the envelope lists as JSON text, just as Mia's own device sends them.
    const lists = Object.entries(sealed).map(([name, value]) => [
      name,
      typeof value === 'string' ? value : JSON.stringify(value),
    ]);
    const sent = await ana(`POST ${path}`, { clientMessageId, ...Object.fromEntries(lists) });
    expect(sent.status).toBe(201);
    return sent.body.id as string;
  };
  const answer = async () => {
    const isAnswer = ({ message, type }: Frame) =>
      type === 'message.created' && (message as { sender: { id: number } }).sender.id === mia.id;
    // Waits without a limit of its own, so a missing answer shows as a timeout of the test.
    while (!frames.some(isAnswer)) await new Promise((resolve) => setTimeout(resolve, 20));
    return phone.decryptMessagePayload(anaId, frames.find(isAnswer)!.message);
  };

  await write('Hello!');
  expect(await answer()).toMatchObject({ kind: 'text', body: 'Hey you!' });
  const heard = frames.map(({ type }) => type);
  // Ana's own message comes back to her first. Just the first four are compared, since further
  // frames may follow the answer.
  expect(heard.slice(0, 4)).toEqual(['message.created', 'conversation.updated', 'typing.started', 'message.created']);

  endMia();
  // Holds without waiting, because aborting runs the listener's removal synchronously.
  expect(isListening(service.data, mia.id)).toBe(false);
  // What she said before is forgotten with the old start, but her device is read back from
  // storage, so Ana's phone goes on with the same Mia.
  endMia = await start();
  await write('Where are you?');
  expect(await answer()).toMatchObject({ kind: 'voice', attachment: { durationMs: 6571 } });

  const targetMessageId = await write('Thank you!');
  // This rule's first choice has both an emoji and a body. The reaction is sent before the words,
  // so it is the first frame found.
  expect(await answer()).toMatchObject({ eventType: 'reaction', reactionEmoji: '❤️', targetMessageId });

  endMia();
  stopListening();
});
