import { alone } from '@/core/alone';
import { isUnanswered } from '@/core/api/apiRequest';
import { ApiRequestError, isEndedBySession } from '@/core/api/client';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { isDeviceRefused } from '@/e2ee/runtime/errors';
import { files } from '@/native/files';

import type { MessageBook } from '../messages/book';
import { dropEncryptedFile, openAttachmentCopy, persistAttachmentCopy } from './files';
import { isLocalId, type MessageOutboxAttachment, type MessageOutboxEntry } from './records';
import { createRunners } from './runners';
import { judgeFailure, postUpload, prepareUpload } from './upload';
import type { WaitingMessages } from './waiting';

/**
 * Sends what waits. Each conversation has its own line, in the order of the taps: what can't go out yet holds back what
 * comes after it. Only one tab at a time sends from a conversation.
 */
export function createMessageSender(
  isCurrent: () => boolean,
  book: MessageBook,
  waiting: WaitingMessages,
  loadMessages: (conversationId: string) => Promise<boolean>,
) {
  const copies = new Map<string, Promise<void>>();
  const beingSent = new Set<string>();
  const runners = createRunners(isCurrent, (conversationId) =>
    alone(`message-sending:${conversationId}`, () => sendAll(conversationId)),
  );

  /** The system may have emptied the folder of the open one. */
  async function fileOf(id: string, userId: number, attachment: MessageOutboxAttachment): Promise<string> {
    const open = waiting.openFiles.get(id);
    return open && (await files.info(open)).exists ? open : openAttachmentCopy(userId, id, attachment);
  }

  /** The message of a reaction has been sent before it, perhaps by a page that closed before the reaction was stored. */
  async function targetOf({ conversationId, targetMessageId: target }: MessageOutboxEntry): Promise<string> {
    const find = () => book.currentIdOf(conversationId, target);
    if (!isLocalId(find())) return find();
    if (!(await loadMessages(conversationId))) throw new ApiRequestError('Network Error');
    if (isLocalId(find())) throw new Error('The message is no longer there.');
    return find();
  }

  async function prepare(entry: MessageOutboxEntry): Promise<MessageOutboxEntry> {
    const { attachment, clientMessageId: id, sender } = entry;
    const uri = attachment ? await fileOf(id, sender.id, attachment) : undefined;
    const preparedEncryption = await prepareUpload({ ...entry, targetMessageId: await targetOf(entry) }, uri);
    // Kept before it is sent: a later try has to send the same.
    await waiting.edit(id, { preparedEncryption });
    return { ...entry, preparedEncryption };
  }

  /** Gives whether the next one may follow. A device that was removed would only have them all refused. */
  async function noteFailure(entry: MessageOutboxEntry, error: unknown, tookMs: number): Promise<boolean> {
    const { change, retryInMs } = judgeFailure(entry, error, tookMs);
    if (isDeviceRefused(error)) messageE2eeCoordinator.noteDeviceRefused();
    if (entry.preparedEncryption && change.preparedEncryption === null) await dropEncryptedFile(entry.clientMessageId);
    const isRefused = change.status === 'failed';
    // A reaction has no place to say that it failed: it is taken back.
    if (isRefused && entry.eventType === 'reaction') await waiting.remove(entry);
    else {
      await waiting.edit(entry.clientMessageId, change);
      // Who watches it need not see each try.
      waiting.show({ ...entry, ...change }, retryInMs === 0 ? 'sending' : undefined);
    }
    if (retryInMs !== undefined) runners.runLater(entry.conversationId, retryInMs);
    return isRefused && !isDeviceRefused(error);
  }

  /** Gives whether the conversation's next one may follow. */
  async function send({ clientMessageId: id }: MessageOutboxEntry): Promise<boolean> {
    await copies.get(id);
    const entry = waiting.find(id);
    if (!entry) return true;
    waiting.show(entry, 'sending');
    beingSent.add(id);
    const begunAt = Date.now();
    try {
      const { conversationId, preparedEncryption } = entry.preparedEncryption ? entry : await prepare(entry);
      const answer = await postUpload(entry, preparedEncryption!);
      if (!isCurrent()) return false;
      const [message] = book.add(conversationId, await book.read([answer]));
      await waiting.remove(entry, message?.id);
      return true;
    } catch (error) {
      if (!isCurrent()) return false;
      const failed = waiting.find(id);
      // It came back from the server by another way meanwhile.
      if (!failed) return true;
      // Where the session has ended, the message waits for the next one. It stands when only its renewal got no answer.
      if (!isEndedBySession(error) || isUnanswered(error))
        return await noteFailure(failed, error, Date.now() - begunAt);
      waiting.show(failed);
      return false;
    } finally {
      beingSent.delete(id);
    }
  }

  async function sendAll(conversationId: string): Promise<void> {
    await waiting.lookAgain();
    while (isCurrent()) {
      const next = waiting.all().find((one) => one.conversationId === conversationId && one.status === 'queued');
      if (!next || !(await send(next))) return;
    }
  }

  return {
    run: runners.run,
    /** Its sending or the copy of its file is under way. */
    isBusyWith: (id: string) => beingSent.has(id) || copies.has(id),

    /** Resolves once nothing more can be sent from the conversation for now. */
    async enqueue(entry: MessageOutboxEntry): Promise<void> {
      const { attachment, clientMessageId: id, conversationId, sender } = entry;
      if (attachment && !attachment.localEncryptedNonce) {
        const copying = persistAttachmentCopy(sender.id, id, attachment)
          .then((copy) => waiting.attach(id, copy))
          .finally(() => copies.delete(id));
        copies.set(id, copying);
      }
      // Not after the copy: what is tapped next must not come before it.
      await waiting.add(entry);
      await runners.run(conversationId);
    },
  };
}
