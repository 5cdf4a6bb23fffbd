/*
 * Serves the messages of one conversation: a GET that pages through them from the newest and a
 * POST that takes a sealed message, with or without an encrypted attachment. Both look the
 * conversation up for the viewer before anything else. The POST then reads its body, which is the
 * last thing it awaits; from there it looks for an earlier sending, checks device and directory,
 * keeps the file, inserts the row and tells the members in one synchronous run. That order
 * matters, since each check has to pass before something is stored or announced.
 */
import { createHash } from 'node:crypto';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import type { FastifyRequest } from 'fastify';

import type { Area } from '../../area';
import { now } from '../../clock';
import { page } from '../../paging';
import { Refusal } from '../../refusal';
import { tellMembers } from './conversationRecord';
import { trustedDevice } from './devices';
import { pushMessage } from './messagePush';
import { ATTACHMENT_FOLDER, toMessageRecord } from './messageRecord';
import { conversations, messages, messagesOf, ownConversation, type SealedMessage } from './records';
import { readAttachment, readSending, requireCurrentDirectory } from './sending';

type ById = { Params: { id: string } };

const PAGE_SIZE = 50;
const MAX_ATTACHMENT_BYTES = 50 * 1024 * 1024;

/** Without a file the fields come as JSON, with one as a form. */
async function readBody(request: FastifyRequest): Promise<{ fields: unknown; file?: Buffer }> {
  if (!request.isMultipart()) return { fields: request.body };
  const fields: Record<string, unknown> = {};
  let file: Buffer | undefined;
  // Each file part has to be drained before the loop can reach the next part, hence the buffer.
  // Form fields arrive as text, and a name that comes twice keeps its last value.
  for await (const part of request.parts({ limits: { fileSize: MAX_ATTACHMENT_BYTES, files: 1 } })) {
    if (part.type === 'file') file = await part.toBuffer();
    else fields[part.fieldname] = part.value;
  }
  return { fields, file };
}

function attachmentOf(fields: unknown, file: Buffer): NonNullable<SealedMessage['attachment']> {
  const attachment = readAttachment(fields);
  // Hashes the bytes as they arrived, still encrypted. The digest is lower-case hex, so a claimed
  // hash in capitals is refused too. As the hash later names the file, this match also means that
  // the name is 64 hex digits and can't hold a path.
  if (createHash('sha256').update(file).digest('hex') === attachment.ciphertextSha256) return attachment;
  throw new Refusal(400, 'The attachment did not arrive whole.');
}

export const area: Area = {
  routes(app, { data, uploadDir }) {
    const table = data.table(messages);
    const attachmentDir = join(uploadDir, ATTACHMENT_FOLDER);

    /** At once, as nothing may be waited for. Named after what is in it, so that a repeated sending leaves no second file. */
    const keepFile = (file: Buffer, name: string) => {
      mkdirSync(attachmentDir, { recursive: true });
      writeFileSync(join(attachmentDir, name), file);
    };

    app.get<ById>('/api/messages/conversations/:id/messages/', (request) => {
      const { params, viewer } = request;
      const newestFirst = messagesOf(data, ownConversation(data, viewer.id, params.id)).toReversed();
      return page(request, newestFirst, toMessageRecord(data, viewer.id), PAGE_SIZE);
    });

    app.post<ById>('/api/messages/conversations/:id/messages/', async (request, reply) => {
      const { params, viewer } = request;
      const conversation = ownConversation(data, viewer.id, params.id);
      const { fields, file } = await readBody(request);
      const { clientMessageId, senderDeviceId, skippedDeviceIds, ...content } = readSending(fields);
      const attachment = file ? attachmentOf(fields, file) : null;

      // Nothing may be waited for from here on, or the same message could arrive twice at once.
      const known = table.having('clientMessageId', clientMessageId).find((one) => one.senderId === viewer.id);
      // Ids are chosen by the sending apps, so one counts as known only together with its sender:
      // two people may use the same one.
      if (known && known.conversationId !== conversation.id) {
        throw new Refusal(409, 'This message was sent to another conversation.');
      }
      // A repeat gets the stored message with status 200 instead of 201, and nobody is told a
      // second time.
      if (known) return toMessageRecord(data, viewer.id)(known);

      const device = trustedDevice(data, viewer.id, senderDeviceId);
      requireCurrentDirectory(data, conversation, { ...content, skippedDeviceIds });
      // Only now: everybody can load what is kept.
      if (file && attachment) keepFile(file, attachment.ciphertextSha256);
      const createdAt = now();
      const message = table.insert({
        conversationId: conversation.id,
        senderId: viewer.id,
        clientMessageId,
        createdAt,
        updatedAt: createdAt,
        plain: null,
        sealed: {
          ...content,
          attachment,
          senderDeviceId,
          senderIdentityKey: device.identityKey,
          senderSigningKey: device.signingKey,
          senderSessionGeneration: device.sessionGeneration,
        },
      });
      // Set by the first message that is sent here and left alone by later ones.
      if (conversation.encryptedSince === null) {
        data.table(conversations).update(conversation.id, { encryptedSince: createdAt });
      }
      tellMembers(data, conversation, 'message.created', message);
      pushMessage(data, conversation, message);
      reply.code(201);
      return toMessageRecord(data, viewer.id)(message);
    });
  },
};
