// The files of waiting messages. Nothing that somebody attached lies open in the folder that outlives the app.
import { alone } from '@/core/alone';
import { secureRandomUuid } from '@/core/installation';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import type { EncryptedAttachment } from '@/e2ee/messages/attachments';
import { fromBase64, toBase64 } from '@/e2ee/protocol/bytes';
import { files } from '@/native/files';

import type {
  KeptAttachment,
  MessageAttachmentDraft,
  MessageOutboxAttachment,
  MessageOutboxEntry,
  PreparedEncryptedUpload,
} from './records';

const FOLDER = `${files.documentsFolder}message-outbox/`;
const sealedAs = (clientMessageId: string) => `outbox-attachment:${clientMessageId}`;

const extensionOf = (name: string): string => /\.[A-Za-z0-9]{1,8}$/.exec(name)?.[0] ?? '';

/** Keeps a sealed copy of what was picked, which may be gone after a restart. Never rejects. */
export async function persistAttachmentCopy(
  userId: number,
  clientMessageId: string,
  attachment: MessageOutboxAttachment,
): Promise<MessageOutboxAttachment> {
  try {
    const bytes = await files.readBytes(attachment.uri);
    const sealed = await messageE2eeCoordinator.sealMessageLocalBytes(userId, sealedAs(clientMessageId), bytes);
    const uri = `${FOLDER}${userId}_${Date.now()}_${clientMessageId}${extensionOf(attachment.name)}.encrypted`;
    await files.makeFolder(FOLDER);
    await files.writeBytes(uri, fromBase64(sealed.ciphertext));
    return { ...attachment, uri, localEncryptedNonce: sealed.nonce };
  } catch (error) {
    console.warn('[messages] Could not make a durable attachment copy; using picker URI.', error);
    return attachment;
  }
}

/** For what somebody has chosen or recorded, and is about to send. Never rejects. */
export async function keepAttachment(userId: number, attachment: MessageAttachmentDraft): Promise<KeptAttachment> {
  const clientMessageId = secureRandomUuid();
  const copy = await persistAttachmentCopy(userId, clientMessageId, attachment);
  return { ...attachment, kept: { clientMessageId, copy } };
}

/** A photo may wait for days beside unfinished words, and comes back with them. */
const FORGOTTEN_AFTER_MS = 30 * 24 * 60 * 60 * 1000;

/** Copies of what was chosen and never sent, because the app was closed before. */
export async function dropForgottenCopies(userId: number, entries: readonly MessageOutboxEntry[]): Promise<void> {
  const needed = new Set(entries.map(({ attachment }) => attachment?.uri));
  for (const name of await files.list(FOLDER)) {
    const [, owner, madeAt] = /^(\d+)_(\d+)_/.exec(name) ?? [];
    const isOld = Number(madeAt) < Date.now() - FORGOTTEN_AFTER_MS;
    if (owner === String(userId) && isOld && !needed.has(FOLDER + name)) await files.delete(FOLDER + name);
  }
}

/** The browser tells a voice note from a photo by the end of its name. */
const openedUri = (clientMessageId: string, name: string) =>
  `${files.cacheFolder}${clientMessageId}.send${extensionOf(name)}`;

/** For the end of a session: the sealed copies wait for the next one. */
export async function dropOpenedCopies(): Promise<void> {
  const names = await files.list(files.cacheFolder);
  const opened = names.filter((name) => /\.send(\.\w+)?$/.test(name));
  await Promise.all(opened.map((name) => files.delete(files.cacheFolder + name)));
}

/**
 * Opens the sealed copy to a file that can be shown and encrypted. Its owner deletes it. The screen and the sending ask
 * for it at the same time, in every tab.
 */
export async function openAttachmentCopy(
  userId: number,
  clientMessageId: string,
  { localEncryptedNonce: nonce, name, uri }: MessageOutboxAttachment,
): Promise<string> {
  if (!nonce) {
    if ((await files.info(uri)).exists) return uri;
    throw new Error('Select the attachment again, then retry.');
  }
  const opened = openedUri(clientMessageId, name);
  return alone(`message-file:${clientMessageId}`, async () => {
    if ((await files.info(opened)).exists) return opened;
    if (!(await files.info(uri)).exists) throw new Error('The encrypted attachment is no longer available.');
    const sealed = { nonce, ciphertext: toBase64(await files.readBytes(uri)) };
    const bytes = await messageE2eeCoordinator.openMessageLocalBytes(userId, sealedAs(clientMessageId), sealed);
    await files.writeBytes(opened, bytes);
    return opened;
  });
}

const preparedUri = (clientMessageId: string) => `${FOLDER}${clientMessageId}.upload.encrypted`;

/** The encrypted file lies in the cache, which the system may empty before it is sent. */
export async function keepEncryptedFile(
  clientMessageId: string,
  { attachment, manifest }: EncryptedAttachment,
): Promise<PreparedEncryptedUpload['attachment']> {
  const uri = preparedUri(clientMessageId);
  try {
    await files.makeFolder(FOLDER);
    await files.copy(attachment.uri, uri);
  } catch (error) {
    throw new Error('Could not preserve the encrypted attachment for retry.', { cause: error });
  }
  await files.delete(attachment.uri).catch(() => {});
  const { blobId: encryptedBlobId, ciphertextSha256 } = manifest;
  return { ...attachment, encryptedBlobId, ciphertextSha256, uri };
}

/** What has been encrypted can't be sent any more. Its message can still be encrypted anew. */
export class PreparedFileGone extends Error {
  constructor() {
    super('The prepared encrypted attachment is no longer available.');
  }
}

export async function requireEncryptedFile(uri: string): Promise<void> {
  if (!(await files.info(uri)).exists) throw new PreparedFileGone();
}

export const dropEncryptedFile = (clientMessageId: string): Promise<void> =>
  files.delete(preparedUri(clientMessageId)).catch(() => {});

/** Once the message is sent or given up. */
export async function dropFilesOf(clientMessageId: string, attachment: MessageOutboxAttachment | null): Promise<void> {
  if (!attachment) return;
  const sealed = attachment.uri.startsWith(FOLDER) ? [attachment.uri] : [];
  await Promise.all(
    [...sealed, openedUri(clientMessageId, attachment.name)].map((uri) => files.delete(uri).catch(() => {})),
  );
  await dropEncryptedFile(clientMessageId);
}
