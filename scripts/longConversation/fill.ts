/*
 * Writes an invented conversation between two readers straight into a test service's data,
 * encrypted as the app would find it. The talk is drawn first, since the time of its first message
 * follows from the sum of the gaps. Each message is then sealed, its file written to the upload
 * folder, and a reaction stored as a further message. Later messages refer back to earlier ones by
 * id, so they must be written in order.
 */
import { randomBytes, randomUUID } from 'node:crypto';
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

import { E2EE_VERSION, NONCE_LENGTH, sealRecoveryEnvelope } from '../../src/e2ee/protocol';
import { replyPreviewText, type MessageInnerPayload } from '../../src/messaging/messages/records';
import { filmAddress } from '../../service/media/film';
import { exercises } from '../../service/areas/exercises/records';
import { demoFile } from '../../service/areas/messages/demo/files';
import { sealFile, sealPayload } from '../../service/areas/messages/demo/sealing';
import { ATTACHMENT_FOLDER } from '../../service/areas/messages/messageRecord';
import { addConversation, conversations, messages, type Message } from '../../service/areas/messages/records';
import { people } from '../../service/areas/people/records';
import { randomFrom } from '../../service/random';
import type { TestService } from '../../service/testService';
import type { Reader } from './readers';
import { talk, type Said } from './talk';

const HOUR = 60 * 60 * 1000;
/** Before anybody writes the next message. */
const REACTED_AFTER_MS = 3000;

/** The two people's conversation, without what they had written in it. */
function emptyConversation({ data }: TestService, memberIds: number[], createdAt: string) {
  // Any conversation with both members in it will do, and the first one found is reused under its
  // old id. Its messages are removed, as the new ones would otherwise mix with them.
  const known = data.table(conversations).find((one) => memberIds.every((id) => one.memberIds.includes(id)));
  if (!known) return addConversation(data, { memberIds, createdAt });
  for (const { id } of data.table(messages).filter((one) => one.conversationId === known.id)) {
    data.table(messages).remove(id);
  }
  return data.table(conversations).update(known.id, { createdAt });
}

/**
 * The name must match an exercise in the service's data exactly, or taking the fields apart
 * throws. Without a film there is no thumbnail either.
 */
function exerciseNamed({ data }: TestService, name: string): Partial<MessageInnerPayload> {
  const { film, id, ownerId } = data.table(exercises).find((one) => one.name === name)!;
  const thumbnailUrl = film && `${filmAddress(film)}thumb-small.jpg`;
  const ownerUsername = data.table(people).get(ownerId)!.username;
  return {
    kind: 'shared_exercise',
    sharedType: 'exercise',
    sharedId: id,
    sharedExercise: { id, name, thumbnailUrl, ownerUsername },
  };
}

/** Gives the conversation's id. The last message is an hour old, and everything has been read. */
export async function fillConversation(
  service: TestService,
  [first, second]: readonly [Reader, Reader],
  count: number,
): Promise<string> {
  const { data, dataDir } = service;
  const said: Said[] = [];
  // The talk never ends by itself, so this loop has to stop it. `push` gives the new length, which
  // is compared after adding: `count` must be a whole number of at least 1.
  for (const one of talk(randomFrom(count))) if (said.push(one) === count) break;
  // Counted back from the end: with gaps of 2 and 3 minutes the start is 65 minutes ago, and the
  // messages fall 63 and 60 minutes ago.
  let time = Date.now() - HOUR - said.reduce((sum, { afterMs }) => sum + afterMs, 0);
  const conversation = emptyConversation(service, [first.userId, second.userId], new Date(time).toISOString());
  const files = join(dataDir, 'uploads', ATTACHMENT_FOLDER);
  await mkdir(files, { recursive: true });

  async function write(
    writer: Reader,
    at: number,
    payload: Partial<MessageInnerPayload>,
    file?: Said['file'],
  ): Promise<Readonly<Message>> {
    const createdAt = new Date(at).toISOString();
    const name = { conversationId: conversation.id, clientMessageId: randomUUID() as string };
    const sealed = file && sealFile(name, file, demoFile.read(file));
    // The file is stored under the hash of its ciphertext, the same one that the message's
    // attachment carries.
    if (sealed) await writeFile(join(files, sealed.attachment.ciphertextSha256), sealed.ciphertext);
    // The content key is taken out here so that it isn't stored with the message. It goes only
    // into the recovery envelopes below.
    const { contentKey, ...content } = sealPayload(name, {
      ...payload,
      createdAt,
      attachment: sealed?.manifest ?? null,
    });
    // With no device envelopes, a message can be opened only through the recovery envelopes, one
    // for each of the two readers, the writer included.
    return data.table(messages).insert({
      ...name,
      senderId: writer.userId,
      createdAt,
      updatedAt: createdAt,
      plain: null,
      sealed: {
        ...content,
        ...writer.device,
        encryptionVersion: E2EE_VERSION,
        eventType: payload.eventType ?? 'message',
        deviceEnvelopes: [],
        notificationEnvelopes: [],
        recoveryEnvelopes: [first, second].map(({ exchange, vault }) =>
          sealRecoveryEnvelope(name, contentKey, vault, exchange, randomBytes(NONCE_LENGTH)),
        ),
        senderSessionGeneration: 0,
        attachment: sealed?.attachment ?? null,
      },
    });
  }

  const written: NonNullable<MessageInnerPayload['replyTo']>[] = [];
  let writer = first;
  for (const { afterMs, answers, body, emoji, exercise, file, goesOn } of said) {
    time += afterMs;
    // The turn passes before writing, so a first message that doesn't go on from another comes
    // from `second`.
    if (!goesOn) writer = writer === first ? second : first;
    // The order matters: a shared exercise is spread last and replaces the kind 'text'. An answer
    // reaching back beyond the first message finds nothing in `written` and becomes an ordinary
    // message.
    const payload = {
      body,
      kind: file?.type ?? 'text',
      replyTo: (answers && written.at(-answers)) || null,
      ...(exercise && exerciseNamed(service, exercise)),
    };
    const { id } = await write(writer, time, payload, file);
    written.push({ id, senderUsername: writer.username, preview: replyPreviewText(payload) });
    if (emoji) {
      const reader = writer === first ? second : first;
      const reaction = { eventType: 'reaction', targetMessageId: id, reactionEmoji: emoji };
      // The reaction doesn't move `time`. The shortest gap in the talk is 6 seconds, so 3 seconds
      // still falls before the next message.
      await write(reader, time + REACTED_AFTER_MS, reaction);
    }
  }
  const now = new Date().toISOString();
  data.table(conversations).update(conversation.id, {
    encryptedSince: conversation.createdAt,
    readUntil: { [first.userId]: now, [second.userId]: now },
  });
  return conversation.id;
}
