import type { MessageControlEvent, MessageReactionCount, MessageRecord } from './records';
import { timeOf } from './order';

interface Reaction {
  emoji: string;
  at: number;
}

/** What became of one message, by the id of who did it. */
interface Changes {
  reactions: Map<number, Reaction>;
  edits: Map<number, MessageControlEvent>;
  deletions: Map<number, MessageControlEvent>;
}

/** A reaction of this device on its way to the server. */
interface OwnReaction {
  messageId: string;
  actorId: number;
  emoji: string;
}

/** Counts each emoji, in the order in which people with ascending ids first use it. */
export function reactionSummary(actors: Record<string, string>): MessageReactionCount[] {
  const counts = new Map<string, number>();
  const inOrder = Object.entries(actors).sort(([a], [b]) => Number(a) - Number(b));
  for (const [, emoji] of inOrder) if (emoji) counts.set(emoji, (counts.get(emoji) ?? 0) + 1);
  return [...counts].map(([emoji, count]) => ({ emoji, count }));
}

/**
 * Remembers reactions, edits and deletions, which arrive before their message when that lies on an older page, and are
 * missing from each new copy of it.
 */
export function createMessageChanges() {
  const byMessage = new Map<string, Changes>();
  /** By the `clientMessageId` under which they are sent; the latest last. */
  const underWay = new Map<string, OwnReaction>();

  function note(control: MessageControlEvent): void {
    const { actorUserId, createdAt, eventType, reactionEmoji, targetMessageId } = control;
    if (!targetMessageId) return;
    const changes = byMessage.get(targetMessageId) ?? { reactions: new Map(), edits: new Map(), deletions: new Map() };
    byMessage.set(targetMessageId, changes);
    const at = timeOf(createdAt);
    if (eventType === 'reaction') {
      const known = changes.reactions.get(actorUserId);
      if (!known || known.at <= at) changes.reactions.set(actorUserId, { emoji: reactionEmoji, at });
    } else {
      const events = eventType === 'delete' ? changes.deletions : changes.edits;
      const known = events.get(actorUserId);
      if (!known || timeOf(known.createdAt) <= at) events.set(actorUserId, control);
    }
  }

  function actorsOf(messageId: string): Record<string, string> {
    const actors = new Map([...(byMessage.get(messageId)?.reactions ?? [])].map(([id, { emoji }]) => [id, emoji]));
    for (const own of underWay.values()) if (own.messageId === messageId) actors.set(own.actorId, own.emoji);
    return Object.fromEntries([...actors].filter(([, emoji]) => emoji));
  }

  /** Gives the message as all these events have left it. Only its own sender can edit or delete it. */
  function lay(message: MessageRecord, viewerId: number): MessageRecord {
    // The server itself keeps what happens to a plain message.
    if (!message.encryptedReactionActors) return message;
    const changes = byMessage.get(message.id);
    if (!changes && underWay.size === 0 && message.reactions.length === 0) return message;
    const actors = actorsOf(message.id);
    const senderId = message.sender?.id ?? 0;
    const edit = changes?.edits.get(senderId);
    const deletion = changes?.deletions.get(senderId);
    return {
      ...message,
      encryptedReactionActors: actors,
      reactions: reactionSummary(actors),
      myReaction: actors[viewerId] ?? null,
      ...(edit && { body: edit.payload.body, kind: edit.payload.kind, updatedAt: edit.createdAt }),
      ...(deletion && { body: '', attachments: [], sharedExercise: null, deletedAt: deletion.createdAt }),
    };
  }

  return {
    note,
    lay,
    /** For a message that the device has kept: the events that tell of its reactions may lie on an older page. */
    recall({ id, encryptedReactionActors = {} }: MessageRecord): void {
      if (byMessage.has(id)) return;
      const reactions = Object.entries(encryptedReactionActors).map(([actor, emoji]) => [
        Number(actor),
        { emoji, at: 0 },
      ]);
      byMessage.set(id, {
        reactions: new Map(reactions as [number, Reaction][]),
        edits: new Map(),
        deletions: new Map(),
      });
    },
    /** Shows a reaction of this device until `settle`. */
    expect(clientMessageId: string, reaction: OwnReaction): void {
      underWay.set(clientMessageId, reaction);
    },
    /** The server has the reaction, or never will. Gives the id of the message that this changes. */
    settle(clientMessageId: string): string | undefined {
      const messageId = underWay.get(clientMessageId)?.messageId;
      underWay.delete(clientMessageId);
      return messageId;
    },
  };
}
