import { alone } from '@/core/alone';
import { isEndedBySession } from '@/core/client';
import { secureRandomUuid } from '@/core/installation';
import { logFailure } from '@/core/logFailure';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';

import type { MessageBook } from '../messages/book';
import { timeOf } from '../messages/order';
import type { MessageDeliveryStatus, MessageRecord, MessageUserRef } from '../messages/records';
import type { MessageAccess, MessageDraft, MessageSending } from '../messages/state';
import { dropEncryptedFile, dropFilesOf, openAttachmentCopy, persistAttachmentCopy } from './files';
import { compactReply, optimisticMessageFor, type MessageOutboxEntry } from './records';
import { createRunners } from './runners';
import { changeStoredOutbox, hasStoredOutbox } from './storage';
import { DIRECTORY_CHANGED, judgeFailure, postUpload, prepareUpload } from './upload';

type Entries = readonly MessageOutboxEntry[];

const localId = (clientMessageId: string) => `local:${clientMessageId}`;

const changeEntry = (entries: Entries, id: string, change: Partial<MessageOutboxEntry>): Entries =>
  entries.map((entry) => (entry.clientMessageId === id ? { ...entry, ...change } : entry));

function makeEntry(
  about: Pick<MessageOutboxEntry, 'conversationId' | 'sender' | 'createdAt'> & Partial<MessageOutboxEntry>,
): MessageOutboxEntry {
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
    ...about,
  };
}

/**
 * What waits to be sent. Each conversation has its own line, in the order of the taps: what can't go out yet holds back
 * what comes after it. All tabs share the stored queue, and only one of them sends from a conversation at a time.
 */
export function createMessageOutbox({ get, isCurrent }: MessageAccess, book: MessageBook) {
  /** As this tab knows it. */
  let entries: Entries = [];
  /** What the device could not keep, for want of room for example. */
  const unkept = new Set<string>();
  const gone = new Set<string>();
  const copies = new Map<string, Promise<void>>();
  /** The open file of each attachment, which shows or plays it meanwhile. */
  const sources = new Map<string, string>();
  const beingSent = new Set<string>();
  const runners = createRunners(isCurrent, (conversationId) =>
    alone(`message-sending:${conversationId}`, () => sendAll(conversationId)),
  );

  const find = (id: string) => entries.find(({ clientMessageId }) => clientMessageId === id);

  async function change(edit: (entries: Entries) => Entries): Promise<void> {
    const join = (stored: Entries): Entries => {
      const left = stored.filter(({ clientMessageId }) => !gone.has(clientMessageId));
      const added = entries.filter(
        ({ clientMessageId: id }) => unkept.has(id) && !left.some((one) => one.clientMessageId === id),
      );
      return left.length === stored.length && added.length === 0 ? stored : [...left, ...added];
    };
    try {
      entries = await changeStoredOutbox(book.viewerId(), (stored) => edit(join(stored)));
      unkept.clear();
    } catch (error) {
      logFailure('[messages] Failed to persist outbox.', error);
      const before = new Set(entries);
      entries = edit(entries);
      for (const entry of entries) if (!before.has(entry)) unkept.add(entry.clientMessageId);
    }
  }

  function show(entry: MessageOutboxEntry, deliveryStatus: MessageDeliveryStatus = entry.status): MessageRecord {
    const { clientMessageId, conversationId, eventType, reactionEmoji, targetMessageId } = entry;
    const message = optimisticMessageFor(entry, messageE2eeCoordinator.E2EE_VERSION, sources.get(clientMessageId));
    if (eventType === 'reaction') book.expectReaction(conversationId, targetMessageId, reactionEmoji, clientMessageId);
    else book.addLocal({ ...message, deliveryStatus });
    return message;
  }

  /** Once the server has it, or nobody wants it any more. What waits for its id gets the server's one. */
  async function remove({ attachment, clientMessageId: id, conversationId }: MessageOutboxEntry, serverId?: string) {
    gone.add(id);
    sources.delete(id);
    const target = localId(id);
    const retarget = (entry: MessageOutboxEntry) =>
      serverId && entry.targetMessageId === target ? { ...entry, targetMessageId: serverId } : entry;
    await change((all) => all.filter(({ clientMessageId }) => clientMessageId !== id).map(retarget));
    for (const entry of entries) if (serverId && entry.targetMessageId === serverId) show(entry);
    book.settleReaction(conversationId, id);
    await dropFilesOf(id, attachment);
  }

  function acknowledge(messages: readonly MessageRecord[]): void {
    for (const { clientMessageId, id, sender } of messages) {
      const entry = clientMessageId && entries.length > 0 ? find(clientMessageId) : undefined;
      if (entry && entry.sender.id === sender?.id && !gone.has(entry.clientMessageId)) void remove(entry, id);
    }
  }

  async function prepare(entry: MessageOutboxEntry): Promise<MessageOutboxEntry> {
    const { attachment, clientMessageId: id, sender } = entry;
    const uri = attachment ? (sources.get(id) ?? (await openAttachmentCopy(sender.id, id, attachment))) : undefined;
    const preparedEncryption = await prepareUpload(entry, uri);
    // Kept before it is sent: a later try has to send the same.
    await change((all) => changeEntry(all, id, { preparedEncryption }));
    return { ...entry, preparedEncryption };
  }

  /** Gives whether the conversation's next one may follow. */
  async function send({ clientMessageId: id }: MessageOutboxEntry): Promise<boolean> {
    await copies.get(id);
    const waiting = find(id);
    if (!waiting) return true;
    show(waiting, 'sending');
    beingSent.add(id);
    try {
      const { conversationId, preparedEncryption } = waiting.preparedEncryption ? waiting : await prepare(waiting);
      const answer = await postUpload(conversationId, preparedEncryption!);
      if (!isCurrent()) return false;
      const [message] = book.add(conversationId, await book.read([answer]));
      await remove(waiting, message?.id);
      return true;
    } catch (error) {
      if (!isCurrent()) return false;
      const entry = find(id);
      // It came back from the server by another way meanwhile.
      if (!entry || gone.has(id)) return true;
      // Where the session has ended, the message waits for the next one.
      if (isEndedBySession(error)) show(entry);
      else await noteFailure(entry, error);
      return false;
    } finally {
      beingSent.delete(id);
    }
  }

  async function noteFailure(entry: MessageOutboxEntry, error: unknown): Promise<void> {
    const { change: changed, retryInMs } = judgeFailure(entry, error);
    if (entry.preparedEncryption && changed.preparedEncryption === null) await dropEncryptedFile(entry.clientMessageId);
    // A reaction has no place to say that it failed: it is taken back.
    if (changed.status === 'failed' && entry.eventType === 'reaction') return remove(entry);
    await change((all) => changeEntry(all, entry.clientMessageId, changed));
    show({ ...entry, ...changed });
    if (retryInMs !== undefined) runners.runLater(entry.conversationId, retryInMs);
  }

  async function sendAll(conversationId: string): Promise<void> {
    // Other tabs may have added some, or sent them.
    await change((all) => all);
    while (isCurrent()) {
      const next = entries.find((one) => one.conversationId === conversationId && one.status === 'queued');
      if (!next || !(await send(next))) return;
    }
  }

  async function enqueue(entry: MessageOutboxEntry): Promise<void> {
    const { attachment, clientMessageId: id, conversationId, sender } = entry;
    if (attachment) {
      sources.set(id, attachment.uri);
      const copying = persistAttachmentCopy(sender.id, id, attachment).then((copy) =>
        change((all) => changeEntry(all, id, { attachment: copy })),
      );
      copies.set(
        id,
        copying.finally(() => copies.delete(id)),
      );
    }
    // Not after the copy: what is tapped next must not come before it.
    await change((all) => [...all, entry]);
    await runners.run(conversationId);
  }

  /** By this device's clock, but never before what is there already: it has to stand at the end. */
  function timeOfNext(conversationId: string): string {
    const newest = get().messagesByConversation[conversationId]?.at(-1);
    return new Date(Math.max(Date.now(), timeOf(newest?.createdAt) + 1)).toISOString();
  }

  async function flushOutbox(): Promise<void> {
    const waiting = entries.filter(({ status }) => status === 'queued');
    await Promise.all([...new Set(waiting.map(({ conversationId }) => conversationId))].map(runners.run));
  }

  async function hydrateOutbox({ id: userId }: MessageUserRef): Promise<void> {
    book.openFor(userId);
    await messageE2eeCoordinator.ensureMessageE2ee(userId);
    await change((all) => all);
    if (!isCurrent()) return;
    for (const entry of entries) {
      const { attachment, clientMessageId: id } = entry;
      if (beingSent.has(id) || copies.has(id)) continue;
      if (attachment && !sources.has(id)) {
        const opened = openAttachmentCopy(userId, id, attachment);
        await opened.then(
          (uri) => sources.set(id, uri),
          (error: unknown) => console.warn('[messages] Could not restore encrypted outbox attachment.', error),
        );
      }
      if (find(id) && !beingSent.has(id)) show(find(id)!);
    }
    // Not waited for: whoever opens a conversation wants to read it, however slowly a photo goes out.
    void flushOutbox();
  }

  const sending: MessageSending = {
    sendMessage(conversationId: string, draft: MessageDraft) {
      book.openFor(draft.sender.id);
      const { attachment, body = '', replyTo, sender, sharedExercise, sharedExerciseId } = draft;
      const entry = makeEntry({
        conversationId,
        sender,
        body: body.trim(),
        attachment: attachment ?? null,
        sharedExerciseId: sharedExerciseId ?? '',
        sharedExercise: (sharedExercise as MessageOutboxEntry['sharedExercise']) ?? null,
        replyToId: replyTo?.id ?? '',
        replyTo: compactReply(replyTo),
        createdAt: timeOfNext(conversationId),
      });
      void enqueue(entry);
      return show(entry);
    },

    retryMessage(id) {
      const entry = find(id);
      if (!entry) return;
      const isAnew = entry.lastErrorCode === DIRECTORY_CHANGED;
      const changed: Partial<MessageOutboxEntry> = {
        status: 'queued',
        lastError: '',
        lastErrorCode: '',
        ...(isAnew && { preparedEncryption: null, directoryReprepareCount: 0 }),
      };
      show({ ...entry, ...changed });
      void change((all) => changeEntry(all, id, changed)).then(() => runners.run(entry.conversationId));
    },

    discardMessage(id) {
      const entry = find(id);
      if (entry?.status !== 'failed') return;
      book.drop(entry.conversationId, localId(id));
      void remove(entry);
    },

    flushOutbox,
    hydrateOutbox,
    hasPendingOutbox: hasStoredOutbox,

    async resumePendingOutbox(user) {
      if (await hasStoredOutbox(user.id)) await hydrateOutbox(user);
    },
  };

  return {
    sending,
    acknowledge,

    /** An emoji of "" takes the reaction back. */
    sendReaction(message: MessageRecord, sender: MessageUserRef, emoji: string): Promise<void> {
      const entry = makeEntry({
        conversationId: message.conversationId,
        sender,
        eventType: 'reaction',
        targetMessageId: message.id,
        reactionEmoji: emoji,
        createdAt: new Date().toISOString(),
      });
      show(entry);
      return enqueue(entry);
    },
  };
}

export type MessageOutbox = ReturnType<typeof createMessageOutbox>;
