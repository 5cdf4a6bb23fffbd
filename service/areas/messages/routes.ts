/*
 * Lists, starts and marks as read the viewer's conversations, and counts what is unread. Reading
 * and writing go through the helpers of the records, and answers are built for the viewer by
 * `toConversationRecord`, since the same conversation looks different to each member. Marking as
 * read stores a time for the viewer alone, from which the unread counts then follow.
 */
import type { Area } from '../../area';
import { now } from '../../clock';
import { number, optional, record, text } from '../../input';
import { page } from '../../paging';
import { Refusal } from '../../refusal';
import { people, personNamed } from '../people/records';
import { lastMessageOf, tellMembers, toConversationRecord } from './conversationRecord';
import { seedConversations } from './demo/seed';
import {
  addConversation,
  conversations,
  conversationsOf,
  messagesOf,
  ownConversation,
  totalUnreadCount,
  unreadCount,
  type Conversation,
} from './records';

type ById = { Params: { id: string } };

const readStart = record({
  userId: optional(number({ min: 1, max: Number.MAX_SAFE_INTEGER, whole: true }), undefined),
  username: optional(text(), ''),
});

export const area: Area = {
  after: ['exercises', 'people'],
  demo: ({ data }) => seedConversations(data),

  routes(app, { data }) {
    const table = data.table(conversations);

    app.get('/api/messages/conversations/', (request) => {
      const { id: viewerId } = request.viewer;
      // An empty conversation has no last message, so its creation counts as activity and a newly
      // started one comes out on top.
      const activity = (one: Readonly<Conversation>) => lastMessageOf(data, one)?.createdAt ?? one.createdAt;
      // Nobody hears of a conversation that somebody else began and then left without a word.
      const shown = conversationsOf(data, viewerId)
        .filter((one) => messagesOf(data, one).length > 0 || one.memberIds[0] === viewerId)
        .map((conversation) => ({ conversation, at: activity(conversation) }))
        .sort((a, b) => b.at.localeCompare(a.at))
        .map(({ conversation }) => conversation);
      return page(request, shown, toConversationRecord(data, viewerId));
    });

    app.post('/api/messages/conversations/start/', ({ body, viewer }) => {
      const { userId, username } = readStart(body);
      // An id wins over a name when both are sent.
      const other = userId === undefined ? personNamed(data, username) : data.table(people).get(userId);
      if (!other) throw new Refusal(404, 'This account does not exist.');
      // Must come before the search below: each conversation of the viewer includes the viewer, so
      // the search would return just the first of them.
      if (other.id === viewer.id) throw new Refusal(400, "You can't start a conversation with yourself.");
      // Looks for the other person in any position, so it doesn't matter who began.
      const known = conversationsOf(data, viewer.id).find(({ memberIds }) => memberIds.includes(other.id));
      // The viewer goes first, because the list above shows an empty conversation only to
      // `memberIds[0]`.
      const conversation = known ?? addConversation(data, { memberIds: [viewer.id, other.id], createdAt: now() });
      return toConversationRecord(data, viewer.id)(conversation);
    });

    app.post<ById>('/api/messages/conversations/:id/read/', ({ params, viewer }) => {
      const conversation = ownConversation(data, viewer.id, params.id);
      // With nothing unread, nothing is written and nobody is told, so a device may repeat this
      // request at no cost to the others.
      if (unreadCount(data, conversation, viewer.id) > 0) {
        // Copies the other members' times along, as the update replaces the whole `readUntil`.
        const readUntil = { ...conversation.readUntil, [viewer.id]: now() };
        tellMembers(data, table.update(conversation.id, { readUntil }), 'conversation.updated');
      }
      // Counted after the update, so that the messages just read are no longer in the sum.
      return { totalUnreadCount: totalUnreadCount(data, viewer.id) };
    });

    app.get('/api/messages/unread-count/', ({ viewer }) => ({ count: totalUnreadCount(data, viewer.id) }));
  },
};
