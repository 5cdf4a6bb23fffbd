/*
 * Turns stored messages into the records that one viewer gets. toMessageRecord is called once per
 * viewer and gives a function to run over their messages. Plain messages go through plainRecord,
 * which adds replies, reactions and shared exercises, while sealed ones keep their ciphertext and
 * lose the envelopes meant for others.
 */
import type { Data } from '../../data';
import { exerciseRecord, exercises } from '../exercises/records';
import { people } from '../people/records';
import { devicesOf } from './devices';
import { messages, type Message, type PlainContent } from './records';

/** Below the uploads. */
export const ATTACHMENT_FOLDER = 'messages';

/**
 * Stands in for the text of a message whose body is empty.
 */
const WITHOUT_WORDS: Record<PlainContent['kind'], string> = {
  text: 'Message',
  image: '📷 Photo',
  voice: '🎤 Voice message',
  pdf: '📄 PDF',
  shared_exercise: '💪 Exercise',
};
/**
 * An empty body counts as missing, hence || and not ??. A photo with the body "Knees" previews as
 * "Knees", and one without a body as "📷 Photo".
 */
const previewOf = ({ body, kind }: PlainContent) => body || WITHOUT_WORDS[kind];

export function userRecord(data: Data, personId: number) {
  const person = data.table(people).get(personId);
  return person ? { id: person.id, username: person.username, avatarUrl: person.avatarUrl } : null;
}

/**
 * Null for a sealed message as well, since the service has no text of it to quote.
 */
function replyRecord(data: Data, id: string | null) {
  const answered = id === null ? undefined : data.table(messages).get(id);
  if (!answered?.plain) return null;
  const { deletedAt } = answered.plain;
  const senderUsername = userRecord(data, answered.senderId)?.username ?? null;
  // A deleted message is still named with its sender, but its preview is "Message" whatever its
  // kind was.
  return { id: answered.id, senderUsername, preview: deletedAt ? WITHOUT_WORDS.text : previewOf(answered.plain) };
}

/**
 * A removed exercise gives null, though plainRecord still sends its sharedType and sharedId.
 */
function sharedExerciseRecord(data: Data, id: string | null) {
  const exercise = id === null ? undefined : data.table(exercises).get(id);
  if (!exercise || exercise.removed) return null;
  const { name, ownerUsername, thumbnailUrl } = exerciseRecord(data, null, exercise);
  return { id, name, thumbnailUrl, ownerUsername };
}

/** Each emoji with how many people chose it, in the order of the people's ids. */
function reactionCounts(reactions: PlainContent['reactions']) {
  // Number-like keys come in ascending order: { 9: '👍', 3: '❤️', 5: '👍' } is read as ❤️, 👍, 👍 and
  // gives ❤️ 1, then 👍 2.
  const all = Object.values(reactions);
  return [...new Set(all)].map((emoji) => ({ emoji, count: all.filter((one) => one === emoji).length }));
}

/** Nothing of a deleted message leaves the service. */
const DELETED = {
  body: '',
  attachments: [],
  sharedExerciseId: null,
  replyToId: null,
  reactions: {},
} satisfies Partial<PlainContent>;

function plainRecord(data: Data, viewerId: number, { createdAt, plain }: Readonly<Message> & { plain: PlainContent }) {
  // DELETED is spread last so that it wins. The kind and deletedAt stay, and the lookups below
  // then find nothing to show.
  const shown: PlainContent = plain.deletedAt ? { ...plain, ...DELETED } : plain;
  const { attachments, body, deletedAt, kind, reactions, replyToId, sharedExerciseId } = shown;
  return {
    encryptionVersion: 'legacy_v1',
    kind,
    body,
    sharedType: sharedExerciseId === null ? '' : 'exercise',
    sharedId: sharedExerciseId ?? '',
    sharedExercise: sharedExerciseRecord(data, sharedExerciseId),
    attachments: attachments.map(({ path, ...about }, index) => ({
      ...about,
      id: index + 1,
      fileUrl: path,
      createdAt,
    })),
    reactions: reactionCounts(reactions),
    myReaction: reactions[viewerId] ?? null,
    replyTo: replyRecord(data, replyToId),
    deletedAt,
  };
}

/** Shows messages as this person sees them: with the envelopes that their own devices and vault can open. */
export function toMessageRecord(data: Data, viewerId: number) {
  // Read once for all messages of this viewer. A function kept for longer would not know devices
  // added since.
  const ownDevices = new Set(devicesOf(data, viewerId).map(({ deviceId }) => deviceId));

  return (message: Readonly<Message>) => {
    const { clientMessageId, conversationId, createdAt, id, plain, sealed, senderId, updatedAt } = message;
    const about = {
      id,
      conversation: conversationId,
      clientMessageId,
      sender: userRecord(data, senderId),
      createdAt,
      updatedAt,
    };
    if (plain) return { ...about, ...plainRecord(data, viewerId, { ...message, plain }) };
    if (!sealed) throw new Error(`The message ${id} has no content`);

    // The notification envelopes are taken out here so that they don't leave with the rest of the
    // content.
    const { attachment, notificationEnvelopes: _, ...content } = sealed;
    // Only used when there is an attachment; without one the path is meaningless and is dropped.
    const fileUrl = `/media/uploads/${ATTACHMENT_FOLDER}/${attachment?.ciphertextSha256}`;
    return {
      ...about,
      ...content,
      deviceEnvelopes: content.deviceEnvelopes.filter(({ deviceId }) => ownDevices.has(deviceId)),
      recoveryEnvelopes: content.recoveryEnvelopes.filter(({ userId }) => userId === viewerId),
      attachments: attachment ? [{ id: 1, ...attachment, fileUrl, createdAt }] : [],
    };
  };
}
