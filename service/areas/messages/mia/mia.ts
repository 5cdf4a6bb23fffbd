import { setTimeout as wait } from 'node:timers/promises';

import type { FastifyInstance } from 'fastify';

import { replyPreviewText } from '../../../../src/messaging/messages/records';
import type { Data } from '../../../data';
import type { Tokens } from '../../../signIn';
import { findPerson, people } from '../../people/records';
import { demoFile } from '../demo/files';
import { listenFor, tell } from '../live';
import { answerTo, type Heard } from './answers';
import { signedIn } from './client';
import { openDevice, type MiasDevice, type ReceivedMessage } from './device';

const READS_AFTER_MS = 600;
const THINKS_FOR_MS = 600;
const TYPES_A_SIGN_MS = 20;
/** She answers within three seconds, whatever she has to say. */
const TYPES_AT_MOST_MS = 1200;
const REMEMBERED = 6;

type Unanswered = Heard & { id: string; senderUsername: string };

interface Talk {
  unanswered: Unanswered[];
  /** What she said last. */
  said: string[];
  isAnswering: boolean;
}

interface Surroundings {
  app: FastifyInstance;
  data: Data;
  tokens: Tokens;
  random?: () => number;
  /** How much of her usual time she takes. */
  pace?: number;
}

/**
 * Somebody to talk to. Mia reads and writes through the same routes as an app, with a messaging device of her own, and
 * answers whoever signs in here. Gives a function that ends it.
 */
export function startMia({ app, data, tokens, random = Math.random, pace = 1 }: Surroundings): () => void {
  const mia = findPerson(data, 'mia');
  if (!mia) return () => {};
  const ask = signedIn(app, tokens, mia.id);
  const talks = new Map<string, Talk>();
  const end = new AbortController();
  const { signal } = end;
  const pause = (ms: number) => wait(ms * pace, undefined, { signal });

  const talkIn = (conversationId: string): Talk => {
    const talk = talks.get(conversationId) ?? { unanswered: [], said: [], isAnswering: false };
    talks.set(conversationId, talk);
    return talk;
  };

  const tellTyping = (conversationId: string, to: number, type: 'typing.started' | 'typing.stopped') =>
    tell(data, [to], () => ({ type, conversationId, actorUserId: mia.id, actorUsername: mia.username }));

  async function answer(device: MiasDevice, conversationId: string, senderId: number): Promise<void> {
    const talk = talkIn(conversationId);
    await pause(READS_AFTER_MS);
    await ask(`POST /api/messages/conversations/${conversationId}/read/`);
    tellTyping(conversationId, senderId, 'typing.started');
    try {
      // Whoever writes several messages in a row gets one answer.
      await pause(THINKS_FOR_MS);
      const { body = '', emoji, file, to } = answerTo(talk.unanswered, talk.said, random);
      const heard = talk.unanswered.splice(0);
      const answered = heard[to]!;
      talk.said = [...talk.said, body || file || emoji || ''].slice(-REMEMBERED);
      if (emoji) {
        await device.send(conversationId, {
          eventType: 'reaction',
          targetMessageId: answered.id,
          reactionEmoji: emoji,
        });
      }
      if (!body && !file) return;
      await pause(file ? TYPES_AT_MOST_MS : Math.min(body.length * TYPES_A_SIGN_MS, TYPES_AT_MOST_MS));
      // Only where it isn't clear what she means.
      const { id, senderUsername } = answered;
      const replyTo = to < heard.length - 1 ? { id, senderUsername, preview: replyPreviewText(answered) } : null;
      const attachment =
        file && (file === 'photo' ? demoFile.photo('breakfast-table') : demoFile.voiceNote('mia-river-run'));
      await device.send(conversationId, { kind: attachment?.type ?? 'text', body, replyTo }, attachment);
    } finally {
      tellTyping(conversationId, senderId, 'typing.stopped');
    }
  }

  async function hear(device: MiasDevice, message: ReceivedMessage): Promise<void> {
    const { conversation, eventType, id, sender } = message;
    // Those whom nobody signs in as are played as well: they would never come to an end.
    if (sender.id === mia!.id || !data.table(people).get(sender.id)?.passwordHash) return;
    if (eventType !== 'message') return;
    const { body, kind } = await device.open(message);
    const talk = talkIn(conversation);
    talk.unanswered.push({ body: String(body), kind: String(kind), id, senderUsername: sender.username });
    if (talk.isAnswering) return;
    talk.isAnswering = true;
    try {
      while (talk.unanswered.length > 0) await answer(device, conversation, sender.id);
    } finally {
      talk.isAnswering = false;
    }
  }

  /** What people write stays out of the log, and errors may quote it. */
  const log = (problem: string) => (error: unknown) => {
    if (!signal.aborted) console.error(`${problem}: ${error instanceof Error ? error.name : typeof error}`);
  };

  async function arrive(): Promise<void> {
    const device = await openDevice(data, ask);
    if (signal.aborted) return;
    const stop = listenFor(data, mia!.id, ({ message, type }) => {
      if (type !== 'message.created') return;
      hear(device, message as ReceivedMessage).catch(log('Mia could not answer a message'));
    });
    signal.addEventListener('abort', stop);
    // What came while she was being started.
    const { results } = await ask('GET /api/messages/conversations/');
    for (const { lastMessage, unreadCount } of results as { lastMessage: ReceivedMessage; unreadCount: number }[]) {
      if (unreadCount > 0 && lastMessage.senderDeviceId) await hear(device, lastMessage);
    }
  }
  arrive().catch(log("Mia's messaging device could not be opened"));
  return () => end.abort();
}
