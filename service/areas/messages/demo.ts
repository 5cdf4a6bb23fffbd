/*
 * Fills the data with a few short conversations between demo people. Each talk is written as a
 * list of lines, from which the members, the read marks and the messages are all derived. The
 * people must exist already, since they are looked up by name.
 */
import { daysAgo } from '../../clock';
import type { Data } from '../../data';
import { personNamed } from '../people/records';
import { addConversation, addPlainMessage } from './records';

export function seedConversations(data: Data): void {
  /** Each line is [who, when, what]; the lines that come after a person's own last one are unread. */
  const talk = (...lines: [string, string, string][]) => {
    const idOf = (name: string) => personNamed(data, name).id;
    // With equal keys the last one wins, so each person ends up with the time of their own last
    // line.
    const readUntil = Object.fromEntries(lines.map(([name, createdAt]) => [idOf(name), createdAt]));
    const memberIds = Object.keys(readUntil).map(Number);
    // The first line dates the conversation, so lines must run from old to new.
    const { id } = addConversation(data, { memberIds, readUntil, createdAt: lines[0]![1] });
    for (const [name, createdAt, body] of lines) {
      addPlainMessage(data, { conversationId: id, senderId: idOf(name), createdAt, body });
    }
  };
  // Ana's mark stays at 19:30 three days ago, which leaves Ben's two later lines unread for her.
  talk(
    ['ana', daysAgo(3, '18:04'), 'Long run on Sunday, along the river. Are you in?'],
    ['ben', daysAgo(3, '19:26'), 'If we stop for coffee, yes.'],
    ['ana', daysAgo(3, '19:30'), 'Always.'],
    ['ben', daysAgo(1, '20:11'), 'What pace do you have in mind?'],
    ['ben', daysAgo(1, '20:12'), 'Asking for my knees.'],
  );
  talk(
    ['ben', daysAgo(4, '07:45'), 'Bench felt heavy today. Same weight next week?'],
    ['coach', daysAgo(2, '08:30'), 'Keep the weight and add a set. Sleep first, though.'],
  );
  talk(
    ['coach', daysAgo(5, '16:20'), 'How are the legs after the hill session?'],
    ['ana', daysAgo(1, '12:02'), 'Fine again! Ready for the next one.'],
  );
}
