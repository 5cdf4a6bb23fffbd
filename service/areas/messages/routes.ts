import type { Area } from '../../area';
import { seedConversations } from './demo';
import { conversationsOf, isReadable, messages } from './records';

const SOCKET_TICKET_SECONDS = 60;

export const area: Area = {
  after: ['people'],
  demo: ({ data }) => seedConversations(data),

  routes(app, { data, tokens }) {
    app.get('/api/messages/unread-count/', ({ viewer }) => {
      const readUntil = new Map(
        conversationsOf(data, viewer.id).map((one) => [one.id, one.readUntil[viewer.id] ?? '']),
      );
      const unread = data.table(messages).filter((message) => {
        const read = readUntil.get(message.conversationId);
        return read !== undefined && message.senderId !== viewer.id && message.createdAt > read && isReadable(message);
      });
      return { count: unread.length };
    });

    app.post('/api/messages/socket-ticket/', ({ viewer }) => ({
      ticket: tokens.sign({ kind: 'socket', user_id: viewer.id }, SOCKET_TICKET_SECONDS),
      wsPath: '/ws/messages/',
    }));
  },
};
