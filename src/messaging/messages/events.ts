/*
 * Brings the socket's events into the store and carries out the viewer's reactions. Typing and
 * presence are applied at once; frames about messages and conversations are first read by the
 * book, then change the store, and after that the outbox, the typing signs and the read state hear
 * of them. A frame that fails, like a break in the connection, is noted as a gap, which
 * `catchUpRealtime` makes good by loading again.
 */
import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import { logFailure } from '@/core/logFailure';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';

import type { MessageOutbox } from '../outbox/outbox';
import type { MessageBook } from './book';
import { lookAfterDevice } from './lookAfterDevice';
import { normalizeLegacyMessage } from './plainMessage';
import { upsertConversation, upsertMessages } from './order';
import { createReading } from './reading';
import type { MessageRecord } from './records';
import type { MessageAccess, MessageEvents } from './state';
import { createTyping } from './typing';

/** What the socket tells, and what the viewer's reactions do. */
export function createEvents(access: MessageAccess, book: MessageBook, outbox: MessageOutbox): MessageEvents {
  const { get, set, isCurrent } = access;
  const typing = createTyping(access);
  const reading = createReading(access, book);
  /** By conversation: decrypting may change the order of frames, and a conversation's newest record has to stay. */
  const shownFrames = new Map<string, number>();
  let frames = 0;

  // Also records the frame, so ask only for one whose conversation is about to be shown. If frame
  // 7 is through before frame 5, 5 gets false: its conversation record is dropped, while its
  // messages have been added all the same.
  function isNewest(conversationId: string, frame: number): boolean {
    if ((shownFrames.get(conversationId) ?? 0) > frame) return false;
    shownFrames.set(conversationId, frame);
    return true;
  }

  // Untouched conversations keep their identity, which spares memoized rows a new render.
  function notePresence(userId: number, otherOnline: boolean): void {
    set(({ conversations }) => ({
      conversations: conversations.map((one) =>
        one.otherParticipant?.id === userId && one.otherOnline !== otherOnline ? { ...one, otherOnline } : one,
      ),
    }));
  }

  async function takeFrame(type: string, event: object): Promise<void> {
    // Taken before the first await, so the numbers follow the order of arrival and not that of
    // decrypting.
    const frame = ++frames;
    const { number, text, value } = read(event);
    const [conversation, events] = await Promise.all([
      value('conversation') ? book.readConversation(value('conversation')) : undefined,
      book.read(value('message') ? [value('message')] : []),
    ]);
    // Reading takes time, and `access` may be out of date by now; then nothing may be written.
    if (!isCurrent()) return;
    const [message] = events.flatMap((one) => (one.type === 'message' ? [one.message] : []));
    // A reaction, edit or deletion yields no `message`, so the raw one is the last place to look
    // for the id.
    const conversationId =
      text('conversationId') ||
      conversation?.id ||
      message?.conversationId ||
      read(value('message')).text('conversation');
    // Null where the frame names no total: the present count then stays, whereas 0 would clear it.
    const total = number('totalUnreadCount', null);

    if (conversationId && events.length > 0) book.add(conversationId, events);
    if (conversation) book.cameMeanwhile.add(conversationId);
    const isSeen = reading.isFollowed(conversationId);
    // With a total of 5, of which 2 belong to the conversation being looked at, 3 remain. A total
    // that leaves them out already can't push the count below 0.
    set(({ conversations, unreadCount }) => {
      const isNews = conversation && isNewest(conversationId, frame);
      const told = isNews && { ...conversation, ...(isSeen && { unreadCount: 0 }) };
      // What the viewer looks at counts as read.
      const readNow = isSeen ? (conversation?.unreadCount ?? 0) : 0;
      return {
        conversations: told ? upsertConversation(conversations, told) : conversations,
        unreadCount: total === null ? unreadCount : Math.max(0, total - readNow),
      };
    });
    if (message) outbox.acknowledge([message]);
    if (type !== 'message.created') return;
    // Before the gate is open all of them are.
    if (message?.isClosed && book.viewerId()) void lookAfterDevice(book.viewerId());
    // The message itself ends the typing sign, without waiting for 'typing.stopped'.
    if (message?.sender) typing.stop(conversationId, message.sender.id);
    if (isSeen) void reading.tellSeen(conversationId);
  }

  // The same emoji again removes the reaction, another one is posted. Failures are logged and not
  // thrown, unlike those of an encrypted reaction.
  async function reactToPlainMessage({ conversationId, id, myReaction }: MessageRecord, emoji: string): Promise<void> {
    const path = `/api/messages/messages/${encodeURIComponent(id)}/reaction/`;
    try {
      const { data } = await (myReaction === emoji ? client.delete(path) : client.post(path, { emoji }));
      const reacted = normalizeLegacyMessage(data);
      // A message dropped while the request ran must not come back with the answer.
      book.change(conversationId, (held) =>
        held.some((one) => one.id === id) ? upsertMessages(held, [reacted]) : held,
      );
    } catch (error) {
      logFailure('Failed to react to message', error);
    }
  }

  return {
    applyRealtimeEvent: (event) => {
      const { number, text } = read(event);
      const type = text('type');
      if (type === 'typing.started') typing.start(text('conversationId'), number('actorUserId'), text('actorUsername'));
      else if (type === 'typing.stopped') typing.stop(text('conversationId'), number('actorUserId'));
      else if (type === 'presence.online') notePresence(number('userId'), true);
      else if (type === 'presence.offline') notePresence(number('userId'), false);
      else if (/^(message|conversation)\./.test(type)) {
        // Not awaited, so several frames can be in work at the same time; `isNewest` is there for
        // that.
        takeFrame(type, event).catch((error: unknown) => {
          logFailure('Failed to decrypt realtime message event', error);
          // It is nowhere yet: the loads find it again.
          reading.noteGap();
          if (isCurrent()) void get().catchUpRealtime();
        });
      }
    },

    setRealtimeConnected: (realtimeConnected) => {
      if (!realtimeConnected) typing.stopAll();
      // Has to compare before `set` overwrites the old value. Losing the connection and getting it
      // back both count as a gap, hearing the same state twice doesn't.
      if (realtimeConnected !== get().realtimeConnected) reading.noteGap();
      set({ realtimeConnected });
    },

    catchUpRealtime: async () => {
      const { activeConversationId: id, loadConversations } = get();
      // Without an open conversation just the list is loaded. Files and outbox wait for both
      // loads, and are not reached if one rejects.
      await Promise.all([loadConversations({ anew: true }), id && reading.readNewest(id)]);
      book.fetchMissingFiles();
      await get().flushOutbox();
    },

    readNewest: reading.readNewest,

    reactToMessage: async (message, emoji) => {
      if (message.encryptionVersion !== messageE2eeCoordinator.E2EE_VERSION) return reactToPlainMessage(message, emoji);
      const viewerId = book.viewerId();
      if (!viewerId) throw new Error('Your encrypted messaging identity is still loading.');
      // If the conversation isn't held, the viewer's profile can come only from the message, which
      // works for their own messages.
      const { participants = [] } = get().conversations.find(({ id }) => id === message.conversationId) ?? {};
      const sender = [message.sender, ...participants].find((user) => user?.id === viewerId);
      if (!sender) throw new Error('Your profile is still loading.');
      // An empty emoji takes the reaction back.
      await outbox.sendReaction(message, sender, message.myReaction === emoji ? '' : emoji);
    },
  };
}
