/*
 * Turns what somebody sends or reacts with into outbox entries, and takes them from the first
 * showing to the sending. The waiting messages and the sender work on the same book, and the
 * sender is run by conversation. The book has to be opened for the user first, which
 * hydrateOutbox, getReadyToKeep and sendMessage each do. After a restart, hydrateOutbox shows the
 * kept entries, opens their files and then starts the same sending.
 */
import { secureRandomUuid } from '@/core/installation';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { isDeviceRefused } from '@/e2ee/runtime/errors';

import type { MessageBook } from '../messages/book';
import { timeOf } from '../messages/order';
import type { MessageRecord, MessageUserRef } from '../messages/records';
import type { MessageAccess, MessageDraft, MessageSending } from '../messages/state';
import { openAttachmentCopy } from './files';
import { compactReply, localId, type KeptAttachment, type MessageOutboxEntry } from './records';
import { createMessageSender } from './sender';
import { hasStoredOutbox } from './storage';
import { DIRECTORY_CHANGED } from './upload';
import { createWaitingMessages } from './waiting';

function makeEntry(
  about: Pick<MessageOutboxEntry, 'conversationId' | 'sender' | 'createdAt'> & Partial<MessageOutboxEntry>,
): MessageOutboxEntry {
  // What the caller gives is spread last and wins over the defaults. A kept attachment needs this:
  // its sealed copy opens only under the clientMessageId that it was sealed for, not under a fresh
  // one.
  return {
    clientMessageId: secureRandomUuid(),
    body: '',
    attachment: null,
    sharedExerciseId: '',
    sharedExercise: null,
    replyToId: '',
    replyTo: null,
    status: 'queued',
    attempts: 0,
    lastError: '',
    lastErrorCode: '',
    eventType: 'message',
    targetMessageId: '',
    reactionEmoji: '',
    preparedEncryption: null,
    directoryReprepareCount: 0,
    timeouts: 0,
    ...about,
  };
}

/** What has been kept is sealed for its message. */
const attached = ({ kept, ...picked }: KeptAttachment): Partial<MessageOutboxEntry> =>
  kept ? { clientMessageId: kept.clientMessageId, attachment: kept.copy } : { attachment: picked };

/** What people send from their conversations, and how it goes on after a restart. */
export function createMessageOutbox({ get, isCurrent }: MessageAccess, book: MessageBook) {
  const waiting = createWaitingMessages(isCurrent, book);
  const sender = createMessageSender(isCurrent, book, waiting, (id) => get().loadMessages(id));

  /** By this device's clock, but never before what is there already: it has to stand at the end. */
  function timeOfNext(conversationId: string): string {
    const newest = get().messagesByConversation[conversationId]?.at(-1);
    // If the newest message is from 12:00:05.000 and this clock says 12:00:03.000, the new one
    // gets 12:00:05.001.
    return new Date(Math.max(Date.now(), timeOf(newest?.createdAt) + 1)).toISOString();
  }

  async function flushOutbox(): Promise<void> {
    const queued = waiting.all().filter(({ status }) => status === 'queued');
    // The set gives one run per conversation: five queued messages in two conversations make two
    // runs, side by side.
    await Promise.all([...new Set(queued.map(({ conversationId }) => conversationId))].map(sender.run));
  }

  /** Opens the files of what was written before a restart. */
  async function openFileOf({ attachment, clientMessageId: id, sender: { id: userId } }: MessageOutboxEntry) {
    if (!attachment || waiting.openFiles.has(id)) return;
    try {
      waiting.openFiles.set(id, await openAttachmentCopy(userId, id, attachment));
    } catch (error) {
      console.warn('[messages] Could not restore encrypted outbox attachment.', error);
    }
  }

  /** The server's copy takes the place of what another tab has sent. What it has discarded goes. */
  async function hideDoneElsewhere(): Promise<void> {
    const done = waiting.takeDoneElsewhere();
    const conversationIds = new Set(done.map(({ conversationId }) => conversationId));
    // The waiting ones are hidden only after these loads have ended, so that a message doesn't
    // vanish before the server's copy is there.
    await Promise.all([...conversationIds].map((id) => get().loadMessages(id, { anew: true })));
    done.forEach(waiting.hide);
  }

  async function hydrateOutbox({ id: userId }: Pick<MessageUserRef, 'id'>): Promise<void> {
    book.openFor(userId);
    // What waits shows at once, also where the device can't get ready to send it.
    const prepared = messageE2eeCoordinator.ensureMessageE2ee(userId);
    // The promise is awaited only further down. Without this handler, a failure before then would
    // count as an unhandled rejection; the later await still passes it on to the caller.
    prepared.catch(() => {});
    await waiting.open();
    await waiting.lookAgain();
    void hideDoneElsewhere();
    for (const { clientMessageId: id } of waiting.all()) {
      // Opening a file takes time, so each entry is looked up anew: it may have changed or gone
      // since the list was made.
      const entry = waiting.find(id);
      if (!isCurrent() || !entry || sender.isBusyWith(id)) continue;
      await openFileOf(entry);
      // The same may have happened while its own file was opened. An entry that was removed
      // meanwhile must not come back, nor one that is being sent be shown in its old state.
      if (waiting.find(id) && !sender.isBusyWith(id)) waiting.show(entry);
    }
    // If the device can't get ready, this rejects: the messages stay on the screen, but nothing is
    // retried or flushed here.
    await prepared;
    // The owner of a device that had been removed has let it in again.
    for (const { clientMessageId, lastErrorCode } of waiting.all())
      if (isDeviceRefused({ code: lastErrorCode })) sending.retryMessage(clientMessageId);
    // Not waited for: whoever opens a conversation wants to read it, however slowly a photo goes out.
    void flushOutbox();
  }

  const sending: MessageSending = {
    keepsAtOnce: waiting.isOpen,

    getReadyToKeep({ id: userId }) {
      book.openFor(userId);
      return waiting.open();
    },

    sendMessage(conversationId: string, draft: MessageDraft) {
      book.openFor(draft.sender.id);
      const { attachment, body = '', replyTo, sharedExercise, sharedExerciseId } = draft;
      const entry = makeEntry({
        conversationId,
        sender: draft.sender,
        body: body.trim(),
        ...(attachment && attached(attachment)),
        sharedExerciseId: sharedExerciseId ?? '',
        sharedExercise: (sharedExercise as MessageOutboxEntry['sharedExercise']) ?? null,
        replyToId: replyTo?.id ?? '',
        replyTo: compactReply(replyTo),
        createdAt: timeOfNext(conversationId),
      });
      // The picked file can be shown as it is. With its address noted here, openFileOf skips this
      // message and no sealed copy has to be opened.
      if (attachment) waiting.openFiles.set(entry.clientMessageId, attachment.uri);
      // Not awaited, so that the caller gets the record in the same moment as the tap.
      void sender.enqueue(entry);
      return waiting.show(entry);
    },

    retryMessage(id) {
      const entry = waiting.find(id);
      if (!entry) return;
      // After a change of the directory, the prepared upload is dropped and made anew with a fresh
      // count. After other failures it is kept, and the retry sends the same bytes.
      const isAnew = entry.lastErrorCode === DIRECTORY_CHANGED;
      const changed: Partial<MessageOutboxEntry> = {
        status: 'queued',
        lastError: '',
        lastErrorCode: '',
        ...(isAnew && { preparedEncryption: null, directoryReprepareCount: 0 }),
      };
      waiting.show({ ...entry, ...changed });
      // The run waits for the edit, so that it doesn't meet the entry while it is still marked as
      // failed.
      void waiting.edit(id, changed).then(() => sender.run(entry.conversationId));
    },

    discardMessage(id) {
      const entry = waiting.find(id);
      // A queued message may be on its way at this moment, so only a failed one can be given up.
      // An unknown id ends here too.
      if (entry?.status !== 'failed') return;
      book.drop(entry.conversationId, localId(id));
      void waiting.remove(entry);
    },

    flushOutbox,
    hydrateOutbox,

    async resumePendingOutbox(user) {
      // Without stored entries, the messaging device isn't made ready at all.
      if (await hasStoredOutbox(user.id)) await hydrateOutbox(user);
    },
  };

  return {
    sending,
    acknowledge: waiting.acknowledge,

    /** An emoji of "" takes the reaction back. */
    async sendReaction(message: MessageRecord, viewer: MessageUserRef, emoji: string): Promise<void> {
      // Unlike sendMessage, a reaction waits for the outbox to open before its entry is made, and
      // its caller waits for the enqueueing.
      if (!waiting.isOpen()) await waiting.open();
      const entry = makeEntry({
        conversationId: message.conversationId,
        sender: viewer,
        eventType: 'reaction',
        targetMessageId: book.currentIdOf(message.conversationId, message.id),
        reactionEmoji: emoji,
        createdAt: new Date().toISOString(),
      });
      waiting.show(entry);
      return sender.enqueue(entry);
    },
  };
}

export type MessageOutbox = ReturnType<typeof createMessageOutbox>;
