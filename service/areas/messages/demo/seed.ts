/*
 * Writes the demo talks into the data as conversations with plain messages. For each talk it first
 * derives members and read marks from the lines, then adds the messages in order, keeping those
 * already added so that answers can point back to them. People and shared exercises must be there
 * beforehand, because they are looked up by name.
 */
import type { Data } from '../../../data';
import { exercises } from '../../exercises/records';
import { personNamed } from '../../people/records';
import { addConversation, addPlainMessage, type Message, type PlainContent } from '../records';
import { demoFile } from './files';
import { demoTalks, type Line } from './talks';

const CHANGED_AFTER_MS = 40_000;

export function seedConversations(data: Data): void {
  const idOf = (username: string) => personNamed(data, username).id;

  // A message gets one file at most: a photo goes before a voice note, and that before a PDF.
  const filesOf = ({ pdf, photo, voiceNote }: NonNullable<Line[3]>): Partial<PlainContent> => {
    if (photo) return { kind: 'image', attachments: [demoFile.photo(photo)] };
    if (voiceNote) return { kind: 'voice', attachments: [demoFile.voiceNote(voiceNote)] };
    return pdf ? { kind: 'pdf', attachments: [demoFile.pdf(pdf)] } : {};
  };
  const sharedIn = ({ exercise }: NonNullable<Line[3]>): Partial<PlainContent> => {
    if (!exercise) return {};
    const { name, owner } = exercise;
    // Name and owner are matched together. If no exercise fits, reading its id below throws and
    // seeding stops.
    const shared = data.table(exercises).find((one) => one.name === name && one.ownerId === idOf(owner))!;
    return { kind: 'shared_exercise', sharedExerciseId: shared.id };
  };

  for (const lines of demoTalks()) {
    // A later line replaces an earlier one by the same person, so the mark is the time of their
    // last.
    const readUntil = Object.fromEntries(lines.map(([by, createdAt]) => [idOf(by), createdAt]));
    const memberIds = Object.keys(readUntil).map(Number);
    const { id: conversationId } = addConversation(data, { memberIds, createdAt: lines[0]![1], readUntil });
    const said: Readonly<Message>[] = [];
    for (const [by, createdAt, body, more = {}] of lines) {
      // A line of 18:52:00 counts as changed at 18:52:40; used only if it was edited or deleted.
      const changedAt = new Date(Date.parse(createdAt) + CHANGED_AFTER_MS).toISOString();
      const { answers, deleted, edited, reactions = {} } = more;
      // The message is built before it is pushed, so "answers: 1" finds the line just before it.
      // An exercise is spread after the files and so decides the kind if a line has both.
      said.push(
        addPlainMessage(data, {
          conversationId,
          senderId: idOf(by),
          createdAt,
          updatedAt: deleted || edited ? changedAt : createdAt,
          body,
          ...filesOf(more),
          ...sharedIn(more),
          replyToId: answers ? said.at(-answers)!.id : null,
          reactions: Object.fromEntries(Object.entries(reactions).map(([name, emoji]) => [idOf(name), emoji])),
          deletedAt: deleted ? changedAt : null,
        }),
      );
    }
  }
}
