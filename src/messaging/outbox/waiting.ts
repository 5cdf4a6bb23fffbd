import { logFailure } from '@/core/logFailure';
import { noteKept } from '@/core/unkept';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { lifecycle } from '@/native/lifecycle';
import type { AppState } from '@/native/lifecycle/types';

import type { MessageBook } from '../messages/book';
import type { MessageDeliveryStatus, MessageRecord } from '../messages/records';
import { openOutboxAside, type OutboxAside } from './aside';
import { dropFilesOf, dropForgottenCopies } from './files';
import { localId, optimisticMessageFor, type MessageOutboxAttachment, type MessageOutboxEntry } from './records';
import { changeStoredOutbox } from './storage';

type Entries = readonly MessageOutboxEntry[];

/** What waits to be sent: kept on the device for all tabs, and shown in its conversations. */
export function createWaitingMessages(isCurrent: () => boolean, book: MessageBook) {
  /** As this tab knows them, in the order of the taps. */
  let entries: Entries = [];
  /** What the device could not keep, for want of room for example. */
  const unkept = new Set<string>();
  /** What the device doesn't have yet, and would be lost with the page. */
  const unstored = new Map<string, MessageOutboxEntry>();
  let aside: OutboxAside | undefined;
  /** Those of which only the text is kept: what was picked for them may be gone after a restart. */
  const withoutFile = new Set<string>();
  const gone = new Set<string>();
  /** What another tab has sent or discarded, and this one still shows as waiting. */
  let doneElsewhere: Entries = [];
  /** The open file of each attachment, which shows or plays it meanwhile. */
  const openFiles = new Map<string, string>();

  const all = () => entries.filter(({ clientMessageId }) => !gone.has(clientMessageId));
  const find = (id: string) => entries.find(({ clientMessageId }) => clientMessageId === id && !gone.has(id));

  function noteWaitingKept(): void {
    const isInMemory = ({ clientMessageId: id, preparedEncryption }: MessageOutboxEntry) =>
      unkept.has(id) || (withoutFile.has(id) && !preparedEncryption);
    if (isCurrent()) noteKept('messages', !all().some(isInMemory));
  }

  async function change(edit: (entries: Entries) => Entries): Promise<void> {
    const join = (stored: Entries): Entries => {
      const left = stored.filter(({ clientMessageId }) => !gone.has(clientMessageId));
      const added = entries.filter(
        ({ clientMessageId: id }) => unkept.has(id) && !left.some((one) => one.clientMessageId === id),
      );
      return left.length === stored.length && added.length === 0 ? stored : [...left, ...added];
    };
    // What is only being added isn't among them.
    const known = entries;
    try {
      entries = await changeStoredOutbox(book.viewerId(), (stored) => edit(join(stored)));
      const left = new Set(entries.map(({ clientMessageId }) => clientMessageId));
      const isDone = ({ clientMessageId: id }: MessageOutboxEntry) => !left.has(id) && !gone.has(id);
      doneElsewhere = [...doneElsewhere, ...known.filter(isDone)];
      unkept.clear();
      for (const id of left) unstored.delete(id);
      aside?.update();
    } catch (error) {
      logFailure('[messages] Failed to persist outbox.', error);
      const before = new Set(entries);
      entries = edit(entries);
      for (const entry of entries) if (!before.has(entry)) unkept.add(entry.clientMessageId);
    }
    noteWaitingKept();
  }

  const changeEntry = (id: string, changes: Partial<MessageOutboxEntry>) =>
    change((list) => list.map((entry) => (entry.clientMessageId === id ? { ...entry, ...changes } : entry)));

  function show(entry: MessageOutboxEntry, deliveryStatus: MessageDeliveryStatus = entry.status): MessageRecord {
    const { clientMessageId, conversationId, eventType, reactionEmoji, targetMessageId } = entry;
    const message = optimisticMessageFor(entry, messageE2eeCoordinator.E2EE_VERSION, openFiles.get(clientMessageId));
    if (eventType === 'reaction') book.expectReaction(conversationId, targetMessageId, reactionEmoji, clientMessageId);
    else book.addLocal({ ...message, deliveryStatus });
    return message;
  }

  /** Once the server has it, or nobody wants it any more. What waits for its id gets the server's one. */
  async function remove(
    { attachment, clientMessageId: id, conversationId }: MessageOutboxEntry,
    serverId?: string,
  ): Promise<void> {
    gone.add(id);
    unstored.delete(id);
    openFiles.delete(id);
    const target = localId(id);
    const retarget = (entry: MessageOutboxEntry) =>
      serverId && entry.targetMessageId === target ? { ...entry, targetMessageId: serverId } : entry;
    await change((list) => list.filter(({ clientMessageId }) => clientMessageId !== id).map(retarget));
    for (const entry of entries) if (serverId && entry.targetMessageId === serverId) show(entry);
    book.settleReaction(conversationId, id);
    await dropFilesOf(id, attachment);
  }

  function add(added: readonly MessageOutboxEntry[]): Promise<void> {
    for (const entry of added) unstored.set(entry.clientMessageId, entry);
    aside?.update();
    // The page before may have stored what it put aside.
    const isNew = (list: Entries, id: string) => !list.some(({ clientMessageId }) => clientMessageId === id);
    return change((list) => [...list, ...added.filter(({ clientMessageId }) => isNew(list, clientMessageId))]);
  }

  async function open(): Promise<void> {
    const opened = await openOutboxAside(book.viewerId(), () => [...unstored.values()]);
    let found: Entries = [];
    await opened.take((entries) => {
      found = entries;
      for (const entry of entries) unstored.set(entry.clientMessageId, entry);
    });
    if (!isCurrent()) return;
    aside = opened;
    const follow = (state: AppState) => (isCurrent() ? opened.follow(state !== 'active') : stop());
    const stop = lifecycle.subscribe(follow);
    follow(lifecycle.current());
    if (found.length > 0) await add(found);
    void tidy();
  }

  async function tidy(): Promise<void> {
    try {
      const userId = book.viewerId();
      await dropForgottenCopies(userId, await changeStoredOutbox(userId, (list) => list));
    } catch (error) {
      // Without knowing what waits nothing may be deleted. The next start tries again.
      console.warn('[messages] Could not look for forgotten files.', error);
    }
  }
  let opening: Promise<void> | undefined;

  return {
    /** From then on nothing is lost with the page. */
    isOpen: () => aside !== undefined,
    /** Brings back what the page before could not store. Never rejects: without it, messages are sent all the same. */
    open(): Promise<void> {
      opening ??= open().catch((error: unknown) => {
        logFailure('[messages] What is written in the last moment can not be kept.', error);
        opening = undefined;
      });
      return opening;
    },
    all,
    find,
    openFiles,
    show,
    remove,
    add: (entry: MessageOutboxEntry) => add([entry]),
    edit: changeEntry,
    /** The copy that the device has made of the file, or the file itself where it could not. */
    attach(id: string, attachment: MessageOutboxAttachment): Promise<void> {
      if (!attachment.localEncryptedNonce) withoutFile.add(id);
      return changeEntry(id, { attachment });
    },
    /** Other tabs may have added some, or sent them. */
    lookAgain: () => change((list) => list),

    /** Each is given once. */
    takeDoneElsewhere(): Entries {
      const done = doneElsewhere;
      doneElsewhere = [];
      return done;
    },

    hide({ clientMessageId: id, conversationId }: MessageOutboxEntry): void {
      openFiles.delete(id);
      book.drop(conversationId, localId(id));
      book.settleReaction(conversationId, id);
    },

    /** Messages that the server has need not be sent, whichever way they have come. */
    acknowledge(messages: readonly MessageRecord[]): void {
      for (const { clientMessageId, id, sender } of messages) {
        const entry = clientMessageId && entries.length > 0 ? find(clientMessageId) : undefined;
        if (entry && entry.sender.id === sender?.id) void remove(entry, id);
      }
    },
  };
}

export type WaitingMessages = ReturnType<typeof createWaitingMessages>;
