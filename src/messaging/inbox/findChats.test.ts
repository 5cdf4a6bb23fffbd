/*
 * Checks which headings, conversations and people a search gives, and what line a conversation
 * shows for its last message. The find helper reduces each result to its title or username, so one
 * expected array covers both content and order.
 */
import type { ConversationRecord, MessageUserRef } from '../messages/records';
import { findChats } from './findChats';
import { preview } from './preview';

const person = (id: number, username: string): MessageUserRef => ({ id, username, avatarUrl: null });
const chatWith = (otherParticipant: MessageUserRef | null) => ({ id: 'a', otherParticipant }) as ConversationRecord;

test('a search finds conversations by name, and offers only people who have none', () => {
  // Mia and Ben have conversations; the third one, without a participant, must neither match nor
  // throw.
  const mia = chatWith(person(1, 'mia'));
  const ben = chatWith(person(2, 'Ben'));
  const find = (query: string, ...people: MessageUserRef[]) =>
    findChats(query, [mia, ben, chatWith(null)], people).map((found) =>
      found.kind === 'heading'
        ? found.title
        : (found.kind === 'person' ? found.person : found.conversation.otherParticipant)?.username,
    );
  // Mia is found on the server too, but her id is already among the conversations, so only Mika is
  // offered.
  expect(find(' MI ', person(1, 'mia'), person(3, 'Mika'))).toEqual(['Chats', 'mia', 'New message', 'Mika']);
  expect(find('be')).toEqual(['Chats', 'Ben']);
  // The server also searches full names.
  expect(find('mueller', person(2, 'Ben'), person(4, 'tom'))).toEqual(['New message', 'tom']);
  // A section without results leaves out its heading as well.
  expect(find('nobody')).toEqual([]);
});

test.each([
  [null, 'Start a conversation'],
  [{ kind: 'image', body: 'Look!' }, 'Look!'],
  [{ kind: 'voice', body: '' }, '🎤 Sent a voice message'],
  [{ kind: 'something new', body: '' }, 'Sent a message'],
])('a conversation that ends with %j reads "%s"', (lastMessage, text) => {
  expect(preview({ lastMessage } as ConversationRecord)).toBe(text);
});
