/*
 * Gives out tickets and serves the sockets opened with them. A signed-in request fetches a ticket,
 * the socket's request hands it in before the connection is accepted, and `serve` then joins the
 * socket to the frames meant for that person. What comes in from the socket is only pings and
 * typing. The socket lasts until either side closes it or the sign-in behind its ticket ends.
 */
import type { Area } from '../../area';
import { optional, record, text } from '../../input';
import { Refusal } from '../../refusal';
import { whenSessionEnds } from '../../sessionEnd';
import type { Socket } from '../../sockets';
import { people, type Person } from '../people/records';
import { devicesOf, isTrusted } from './devices';
import { listenFor, tell, type Frame } from './live';
import { isLowOnKeys } from './oneTimeKeys';
import { conversations } from './records';
import { createTickets } from './tickets';

const PATH = '/ws/messages/';

const readTicket = record({ ticket: text({ max: 5000 }) });
const readFrame = record({ type: text({ max: 100 }), conversationId: optional(text({ max: 100 }), '') });

/** Undefined for what is no frame: it changes nothing, and the socket stays open. */
function frameFrom(content: string) {
  // Broken JSON and a refusal by `readFrame` both end in the `catch`, so a bad frame never throws
  // inside the socket's message handler.
  try {
    return readFrame(JSON.parse(content));
  } catch {
    return undefined;
  }
}

export const area: Area = {
  routes(app, { data, tokens }) {
    const tickets = createTickets(data, tokens);

    app.post('/api/messages/socket-ticket/', ({ session, viewer }) => ({
      ticket: tickets.give(viewer.id, session),
      wsPath: PATH,
    }));

    const tellTyping = (actor: Readonly<Person>, conversationId: string, type: string) => {
      // An unknown conversation has no members here, so it ends in the same silent return as one
      // that belongs to others. The sender can't tell the two apart.
      const { memberIds = [] } = data.table(conversations).get(conversationId) ?? {};
      if (!memberIds.includes(actor.id)) return;
      const others = memberIds.filter((id) => id !== actor.id);
      tell(data, others, () => ({ type, conversationId, actorUserId: actor.id, actorUsername: actor.username }));
    };

    const serve = (socket: Socket, viewer: Readonly<Person>, session: string) => {
      const say = (frame: Frame) => socket.send(JSON.stringify(frame));
      // `stop` is declared further down, which works because the callback runs later. If
      // `whenSessionEnds` called it at once, reading `stop` would throw.
      const stops = [
        listenFor(data, viewer.id, say),
        whenSessionEnds(data, session, () => {
          stop();
          socket.close();
        }),
      ];
      // Runs twice when the sign-in ends: once from the callback, and again from the socket's
      // close event. Whatever is put into `stops` must bear a second call.
      const stop = () => stops.forEach((one) => one());
      socket.on('close', stop);
      socket.on('message', (content) => {
        // Without a valid frame `type` is undefined, so none of the conditions below holds.
        const { conversationId = '', type } = frameFrom(String(content)) ?? {};
        if (type === 'ping') say({ type: 'pong' });
        if (type === 'typing.start') tellTyping(viewer, conversationId, 'typing.started');
        if (type === 'typing.stop') tellTyping(viewer, conversationId, 'typing.stopped');
      });
      // Worked out anew for each connection, so a device learns that it is low even if no socket
      // was open when its keys ran down. Devices that aren't trusted are left out.
      const low = devicesOf(data, viewer.id).filter((device) => isTrusted(device) && isLowOnKeys(data, device));
      // Sent after `listenFor`, so that whoever sees this frame is already being told of what
      // happens.
      say({ type: 'realtime.ready', devicesLowOnKeys: low.map(({ deviceId }) => deviceId) });
    };

    app.get(
      PATH,
      {
        websocket: true,
        config: { signIn: 'ignored' },
        // The usual sign-in is ignored for this route, so the ticket has to supply person and
        // session. That happens before the upgrade, and a refusal is therefore an ordinary HTTP
        // error. A ticket that isn't accepted and a person who no longer exists both give 401.
        preValidation: async (request) => {
          const { session = '', user_id } = tickets.take(readTicket(request.query).ticket) ?? {};
          const person = user_id === undefined ? undefined : data.table(people).get(user_id);
          if (!person) throw new Refusal(401, 'This ticket is not valid any more.');
          request.visitor = person;
          // `serve` gets this session and watches it, which ties the socket to the sign-in that
          // fetched the ticket.
          request.session = session;
        },
      },
      (socket, { session, viewer }) => serve(socket, viewer, session),
    );
  },
};
