import { sha256 } from '@noble/hashes/sha2.js';

import { getFullUrl } from '@/core/api/address';
import { read } from '@/core/api/fields';
import { secureRandomUuid } from '@/core/installation';
import { rememberViewer } from '@/core/session/viewer';
import { files } from '@/native/files';
import { randomBytes } from '@/native/random';

import { fromBase64, toBase64, toHex } from '../protocol/bytes';
import { contexts, KEY_LENGTH, NONCE_LENGTH, open, seal, type MessageName } from '../protocol/sealing';
import type { MessageAttachmentManifest } from '../protocol/shapes';
import { createSessionMap } from '../runtime/current';
import { inDownloadLine } from './downloadLine';
import { MEDIA_FOLDER } from './mediaFolder';

const MAX_WAVEFORM = 128;

/** What somebody is about to send: a file on this device. */
export interface AttachmentToEncrypt {
  uri: string;
  kind: string;
  name: string;
  type?: string | null;
  durationMs?: number | null;
  waveform?: readonly number[] | null;
  codec?: string | null;
}

export interface EncryptedAttachment {
  manifest: MessageAttachmentManifest;
  /** The file to upload. */
  attachment: { uri: string; name: string; type: string; kind: string };
}

async function readDraft({ uri }: AttachmentToEncrypt): Promise<Uint8Array> {
  try {
    return await files.readBytes(uri);
  } catch {
    throw new Error('The attachment is no longer available.');
  }
}

export async function encryptMessageAttachment(
  draft: AttachmentToEncrypt,
  conversationId: string,
  clientMessageId: string,
): Promise<EncryptedAttachment> {
  const bytes = await readDraft(draft);
  const blobId = secureRandomUuid();
  const key = randomBytes(KEY_LENGTH);
  const nonce = randomBytes(NONCE_LENGTH);
  const ciphertext = seal(key, nonce, contexts.attachment({ conversationId, clientMessageId }, blobId), bytes);
  const name = `${blobId}.bin`;
  const manifest: MessageAttachmentManifest = {
    blobId,
    kind: draft.kind,
    name: draft.name,
    mimeType: draft.type || 'application/octet-stream',
    size: bytes.length,
    key: toBase64(key),
    nonce: toBase64(nonce),
    ciphertextSha256: toHex(sha256(ciphertext)),
    durationMs: draft.durationMs ?? 0,
    waveform: (draft.waveform ?? []).slice(0, MAX_WAVEFORM),
    codec: draft.codec ?? '',
  };
  await files.makeFolder(MEDIA_FOLDER);
  await files.writeBytes(MEDIA_FOLDER + name, ciphertext);
  // Where the opened file will be looked for: nobody has to load their own photo.
  await files.writeBytes(openedUri(manifest), bytes).catch(() => {});
  return {
    manifest,
    attachment: { uri: MEDIA_FOLDER + name, name, type: 'application/octet-stream', kind: draft.kind },
  };
}

/** Letters and digits only, since the name is the sender's. */
function extensionOf({ name, kind }: MessageAttachmentManifest): string {
  const given = String(name ?? '')
    .split('.')
    .pop();
  const extension = given || (kind === 'voice' ? 'm4a' : 'bin');
  return extension.replace(/[^A-Za-z0-9]/g, '').slice(0, 8) || 'bin';
}

const openedUri = (manifest: MessageAttachmentManifest) => `${MEDIA_FOLDER}${manifest.blobId}.${extensionOf(manifest)}`;

const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

/** What is under way has a name of its own, so that a file under its final name is whole. */
const partName = () => `${MEDIA_FOLDER}${secureRandomUuid()}.part`;

async function download(url: string): Promise<Uint8Array> {
  const downloaded = partName();
  try {
    const { status } = await files.download(url, downloaded);
    if (status < 200 || status > 299) throw new Error('Encrypted attachment download failed.');
    return await files.readBytes(downloaded);
  } finally {
    await files.delete(downloaded).catch(() => {});
  }
}

async function openFile(
  manifest: MessageAttachmentManifest,
  url: string,
  message: MessageName,
  target: string,
): Promise<string> {
  await files.makeFolder(MEDIA_FOLDER);
  const isSameViewer = rememberViewer();
  const ciphertext = await inDownloadLine(message.conversationId, () => download(url));
  // It would lie open after the sign-out has cleaned up.
  if (!isSameViewer()) throw new Error('The session has ended.');
  if (toHex(sha256(ciphertext)) !== manifest.ciphertextSha256) {
    throw new Error('Encrypted attachment integrity check failed.');
  }
  const context = contexts.attachment(message, manifest.blobId);
  const bytes = open(fromBase64(manifest.key), fromBase64(manifest.nonce), context, ciphertext);
  const part = partName();
  await files.writeBytes(part, bytes);
  await files.move(part, target);
  return target;
}

const opening = createSessionMap<string, Promise<string>>();

/** The file of this device that shows the attachment. It is fetched once, and again when the system has removed it. */
export async function materializeAttachment(
  manifest: MessageAttachmentManifest,
  fileUrl: string,
  conversationId: string,
  clientMessageId: string,
): Promise<string> {
  const { blobId } = manifest;
  // It names a file here, and comes from the sender.
  if (!UUID.test(blobId)) throw new Error('This attachment has no valid name.');
  const target = openedUri(manifest);
  if ((await files.info(target)).exists) return target;

  const running = opening.get(blobId);
  if (running) return running;
  const begun = openFile(manifest, fileUrl, { conversationId, clientMessageId }, target).finally(() => {
    if (opening.get(blobId) === begun) opening.delete(blobId);
  });
  opening.set(blobId, begun);
  return begun;
}

export interface AttachmentOfMessage extends MessageName {
  /** The decrypted message. */
  payload: unknown;
  /** The server's record of the encrypted file. */
  rawAttachment: unknown;
}

/** Null when the message has no attachment, or the server has none for it. */
export async function materializeMessageAttachment({
  payload,
  rawAttachment,
  conversationId,
  clientMessageId,
}: AttachmentOfMessage): Promise<(MessageAttachmentManifest & { uri: string }) | null> {
  const manifest = read(payload).value('attachment') as MessageAttachmentManifest | undefined;
  const url = getFullUrl(read(rawAttachment).text('fileUrl'));
  if (!manifest || !url) return null;
  return { ...manifest, uri: await materializeAttachment(manifest, url, conversationId, clientMessageId) };
}
