import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import type { AttachmentOfMessage } from '@/e2ee/messages/attachments';

import { localId } from '../outbox/records';
import { createMessageChanges } from './changes';
import { normalizeConversation, normalizeMessageEvent, type NormalizedMessageEvent } from './fromServer';
import { timeOf, upsertMessages } from './order';
import type { ConversationRecord, MessageRecord } from './records';
import type { MessageAccess } from './state';

type Messages = readonly MessageRecord[];

/** A file that isn't there by then waits until the connection has been away and is back. */
const FETCH_AGAIN_AFTER_MS = [500, 2000, 5000, 15_000, 30_000];

/**
 * The one way by which messages come into the store: from pages, from the socket and from this device's outbox. It
 * knows whose eyes read them, and what became of them since they were written.
 */
export function createMessageBook({ get, set, isCurrent }: MessageAccess) {
  const changes = createMessageChanges();
  const whenOpened = new Set<() => void>();
  /** Another try for each file that could not be had, by the id of its message. */
  const missingFiles = new Map<string, () => void>();
  /** When the newest message was written that the viewer has seen, by conversation. */
  const seenUntil = new Map<string, number>();
  let viewerId = 0;

  const lay = (message: MessageRecord) => changes.lay(message, viewerId);

  /** Does nothing to a conversation of which nothing is held. */
  function change(conversationId: string, edit: (held: Messages) => Messages): void {
    set(({ messagesByConversation }) => {
      const held = messagesByConversation[conversationId];
      const edited = held && edit(held);
      if (!edited || edited === held) return {};
      return { messagesByConversation: { ...messagesByConversation, [conversationId]: edited } };
    });
  }

  const changeMessage = (conversationId: string, id: string, edit: (message: MessageRecord) => MessageRecord) =>
    change(conversationId, (held) => held.map((message) => (message.id === id ? edit(message) : message)));

  async function showFile(conversationId: string, id: string, file: AttachmentOfMessage, failures = 0): Promise<void> {
    missingFiles.delete(id);
    try {
      const found = await messageE2eeCoordinator.materializeMessageAttachment(file);
      if (!found || !isCurrent()) return;
      changeMessage(conversationId, id, (message) =>
        message.attachments[0]?.fileUrl === found.uri
          ? message
          : { ...message, attachments: message.attachments.map((one) => ({ ...one, fileUrl: found.uri })) },
      );
    } catch (error) {
      console.warn('[messages] Attachment could not be materialized; retaining the message row.', error);
      const fetchAgain = () => void showFile(conversationId, id, file);
      missingFiles.set(id, fetchAgain);
      const delay = FETCH_AGAIN_AFTER_MS[failures];
      if (delay === undefined) return;
      setTimeout(() => {
        if (isCurrent() && missingFiles.get(id) === fetchAgain) void showFile(conversationId, id, file, failures + 1);
      }, delay);
    }
  }

  return {
    /** Conversations that have come by themselves since the list was asked for: its answer may know less of them. */
    cameMeanwhile: new Set<string>(),

    /** 0 until somebody has come past the recovery gate: nothing is decrypted before. */
    viewerId: () => viewerId,

    /** From now on messages are opened for this person. What was read before then has to be read again. */
    openFor(userId: number): void {
      if (viewerId === userId) return;
      viewerId = userId;
      for (const tell of whenOpened) tell();
    },
    onOpened: (tell: () => void) => void whenOpened.add(tell),

    /** Opens messages of the server, in their order. */
    read: (messages: readonly unknown[]): Promise<NormalizedMessageEvent[]> =>
      Promise.all(messages.map((message) => normalizeMessageEvent(message, viewerId))),

    async readConversation(conversation: unknown): Promise<ConversationRecord> {
      const found = await normalizeConversation(conversation, viewerId);
      const lastMessage = found.lastMessage && lay(found.lastMessage);
      // The answer may be older than the look at the messages.
      const isSeen = lastMessage !== null && timeOf(lastMessage.createdAt) <= (seenUntil.get(found.id) ?? -1);
      return { ...found, lastMessage, ...(isSeen && { unreadCount: 0 }) };
    },

    /** The viewer has seen all that is held of it. Gives what takes that back, where the server doesn't hear of it. */
    noteSeen(conversationId: string): () => void {
      const held = get().messagesByConversation[conversationId];
      const newest = held?.findLast(({ deliveryStatus }) => deliveryStatus === 'sent');
      if (newest) seenUntil.set(conversationId, timeOf(newest.createdAt));
      return () => void seenUntil.delete(conversationId);
    },

    /**
     * Adds what was read to a conversation, and fetches the files that belong to it. `keep` may drop some of what is
     * held. Gives the messages among it.
     */
    add(
      conversationId: string,
      events: readonly NormalizedMessageEvent[],
      keep: (held: Messages) => Messages = (held) => held,
    ): MessageRecord[] {
      const changed = new Set<string>();
      for (const event of events) {
        if (event.type === 'message') continue;
        changes.note(event.control);
        changed.add(event.control.targetMessageId);
      }
      const added = events.flatMap((event) => (event.type === 'message' ? [lay(event.message)] : []));
      set(({ messagesByConversation }) => {
        const held = messagesByConversation[conversationId];
        // Nothing but a reaction is no beginning of a conversation: its messages are still to be loaded.
        if (!held && added.length === 0) return {};
        const kept = keep(held ?? []).map((message) => (changed.has(message.id) ? lay(message) : message));
        return { messagesByConversation: { ...messagesByConversation, [conversationId]: upsertMessages(kept, added) } };
      });
      // The newest ones are on screen.
      for (const event of events.toReversed()) {
        if (event.type === 'message' && event.file) void showFile(conversationId, event.message.id, event.file);
      }
      return added;
    },

    /** Shows what the device has kept of a conversation, until the server tells how it goes on. */
    recall(conversationId: string, kept: Messages): void {
      for (const message of kept) changes.recall(message);
      set(({ messagesByConversation }) => {
        const held = messagesByConversation[conversationId] ?? [];
        const missing = kept.filter(({ id }) => !held.some((message) => message.id === id));
        return {
          messagesByConversation: {
            ...messagesByConversation,
            [conversationId]: upsertMessages(held, missing.map(lay)),
          },
        };
      });
    },

    change,

    /** A message gets another id when it is sent, and whoever had it in hand before still names the former one. */
    currentIdOf(conversationId: string, id: string): string {
      const held = get().messagesByConversation[conversationId] ?? [];
      return held.find(({ clientMessageId }) => clientMessageId && localId(clientMessageId) === id)?.id ?? id;
    },

    /** Once the connection is back: the messages themselves are there, and nothing else asks for their files again. */
    fetchMissingFiles(): void {
      for (const fetchAgain of [...missingFiles.values()]) fetchAgain();
    },

    /** Shows what this device is about to send, unless the server has it by now. */
    addLocal(message: MessageRecord): void {
      const isSent = (held: MessageRecord) =>
        held.clientMessageId === message.clientMessageId && held.deliveryStatus === 'sent';
      set(({ messagesByConversation }) => {
        const held = messagesByConversation[message.conversationId] ?? [];
        if (held.some(isSent)) return {};
        const messages = upsertMessages(held, [lay(message)]);
        return { messagesByConversation: { ...messagesByConversation, [message.conversationId]: messages } };
      });
    },

    drop: (conversationId: string, id: string): void =>
      change(conversationId, (held) => held.filter((message) => message.id !== id)),

    /** Shows the viewer's reaction before the server has it. */
    expectReaction(conversationId: string, messageId: string, emoji: string, clientMessageId: string): void {
      changes.expect(clientMessageId, { actorId: viewerId, emoji, messageId });
      changeMessage(conversationId, messageId, lay);
    },

    /** The server has the reaction now, or has refused it. */
    settleReaction(conversationId: string, clientMessageId: string): void {
      const id = changes.settle(clientMessageId);
      if (id) changeMessage(conversationId, id, lay);
    },
  };
}

export type MessageBook = ReturnType<typeof createMessageBook>;
