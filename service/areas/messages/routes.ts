import type { Area } from '../../area';
import { daysAgo } from '../../clock';
import { personNamed } from '../people/records';
import { Refusal } from '../../refusal';
import { defineTable } from '../../table';

interface Conversation {
  id: string;
  memberIds: number[];
  /** Up to when each member has read, by the member's id. */
  readUntil: Record<number, string>;
}

interface Message {
  id: string;
  conversationId: string;
  senderId: number;
  body: string;
  createdAt: string;
}

export const conversations = defineTable<Conversation>('conversations', String);
const messages = defineTable<Message>('messages', String);

const SOCKET_TICKET_SECONDS = 60;

export const area: Area = {
  after: ['people'],
  demo({ data }) {
    /** Each line is [who, when, what]; the lines that come after a person's own last one are unread. */
    const talk = (...lines: [string, string, string][]) => {
      const idOf = (name: string) => personNamed(data, name).id;
      const readUntil = Object.fromEntries(lines.map(([name, createdAt]) => [idOf(name), createdAt]));
      const { id } = data.table(conversations).insert({ memberIds: Object.keys(readUntil).map(Number), readUntil });
      for (const [name, createdAt, body] of lines) {
        data.table(messages).insert({ conversationId: id, senderId: idOf(name), createdAt, body });
      }
    };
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
  },

  routes(app, { data, tokens }) {
    app.get('/api/messages/unread-count/', ({ viewer }) => {
      const own = data.table(conversations).filter((one) => one.memberIds.includes(viewer.id));
      const readUntil = new Map(own.map((one) => [one.id, one.readUntil[viewer.id] ?? '']));
      const unread = data.table(messages).filter((message) => {
        const read = readUntil.get(message.conversationId);
        return read !== undefined && message.senderId !== viewer.id && message.createdAt > read;
      });
      return { count: unread.length };
    });

    app.post('/api/messages/socket-ticket/', ({ viewer }) => ({
      ticket: tokens.sign({ kind: 'socket', user_id: viewer.id }, SOCKET_TICKET_SECONDS),
      wsPath: '/ws/messages/',
    }));

    // No device can register for encrypted messages yet, so whichever asks is unknown.
    for (const action of ['heartbeat', 'suspend']) {
      app.post(`/api/messages/e2ee/devices/:id/${action}/`, () => {
        throw new Refusal(404, 'This messaging device is not registered.');
      });
    }
  },
};
