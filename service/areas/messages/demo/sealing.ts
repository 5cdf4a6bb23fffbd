// How those of the demo community encrypt who write without an app.
import { createHash, randomBytes, randomUUID } from 'node:crypto';

import {
  contexts,
  KEY_LENGTH,
  NONCE_LENGTH,
  seal,
  toBase64,
  utf8,
  type MessageAttachmentManifest,
  type MessageName,
} from '../../../../src/e2ee/protocol';
import type { MessageInnerPayload } from '../../../../src/messaging/messages/records';
import type { PlainAttachment, SealedMessage } from '../records';

/**
 * The given fields are laid over a plain text message, so a caller names only what differs.
 */
export function sealPayload(message: MessageName, payload: Partial<MessageInnerPayload>) {
  const whole: MessageInnerPayload = {
    version: 1,
    eventType: 'message',
    kind: 'text',
    body: '',
    replyTo: null,
    sharedType: '',
    sharedId: '',
    sharedExercise: null,
    attachment: null,
    reactionEmoji: '',
    createdAt: new Date().toISOString(),
    ...payload,
  };
  // Key and nonce are drawn anew for each message. The key goes back to the caller as raw bytes,
  // while ciphertext and nonce are base64 text; without that key the payload cannot be opened.
  const [contentKey, nonce] = [randomBytes(KEY_LENGTH), randomBytes(NONCE_LENGTH)];
  const ciphertext = seal(contentKey, nonce, contexts.content(message), utf8(JSON.stringify(whole)));
  return { contentKey, ciphertext: toBase64(ciphertext), cipherNonce: toBase64(nonce) };
}

interface SealedFile {
  /** For the payload. */
  manifest: MessageAttachmentManifest;
  /** For the service, with `ciphertext`. */
  attachment: NonNullable<SealedMessage['attachment']>;
  /**
   * Raw bytes, unlike the base64 key and nonce in the manifest.
   */
  ciphertext: Uint8Array;
}

/**
 * The content must be the bytes of the file described, since the manifest takes its size from the
 * description and not from what is sealed.
 */
export function sealFile(message: MessageName, file: PlainAttachment, content: Uint8Array): SealedFile {
  // Needed before sealing, because the id is part of the context. The same id then stands in
  // manifest and attachment and ties the two together.
  const encryptedBlobId = randomUUID();
  const [key, nonce] = [randomBytes(KEY_LENGTH), randomBytes(NONCE_LENGTH)];
  const ciphertext = seal(key, nonce, contexts.attachment(message, encryptedBlobId), content);
  // Taken over the ciphertext, so it can be checked without the key.
  const ciphertextSha256 = createHash('sha256').update(ciphertext).digest('hex');
  return {
    manifest: {
      blobId: encryptedBlobId,
      kind: file.type,
      name: file.originalFilename,
      mimeType: file.mimeType,
      size: file.size,
      key: toBase64(key),
      nonce: toBase64(nonce),
      ciphertextSha256,
      durationMs: file.durationMs,
      waveform: file.waveform,
      codec: file.codec,
    },
    attachment: { encryptedBlobId, ciphertextSha256 },
    ciphertext,
  };
}
