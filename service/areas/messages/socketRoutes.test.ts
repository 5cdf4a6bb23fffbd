/** @jest-environment node */
import { testService, type TestService } from '../../testService';
import { openTestSocket } from '../../testSocket';
import { addPlainMessage, conversations } from './records';

let service: TestService;
// A new service for each test, so that no socket or presence from an earlier one is left to be
// heard.
beforeEach(async () => {
  service = await testService();
});
afterEach(() => service.stop());

type Ask = ReturnType<TestService['askWith']>;
/**
 * Builds the whole path with its ticket but opens nothing, so that tests can use a ticket late or
 * twice.
 */
const ticketFor = async (ask: Ask) => {
  const { ticket, wsPath } = (await ask('POST /api/messages/socket-ticket/')).body;
  return `${wsPath}?ticket=${encodeURIComponent(ticket)}`;
};
const connect = async (ask: Ask) => openTestSocket(service, await ticketFor(ask));

/**
 * Signs in anew on every call. Calling it twice for one person gives two separate sign-ins, each
 * with its own socket.
 */
async function arrive(username: string) {
  const ask = await service.askAs(username);
  const { id } = (await ask('GET /api/me/')).body;
  return { ask, id: id as number, socket: await connect(ask) };
}

/**
 * The first conversation that has all of these people in it. Without one the test fails right
 * here.
 */
const talkOf = (...ids: number[]) =>
  service.data.table(conversations).find(({ memberIds }) => ids.every((id) => memberIds.includes(id)))!.id;

test('a ticket opens one socket, and nothing else does', async () => {
  const ask = await service.askAs('ana');
  const path = await ticketFor(ask);
  const socket = await openTestSocket(service, path);
  await socket.next({ type: 'realtime.ready' });
  socket.say({ type: 'ping', at: new Date().toISOString() });
  // The pong shows that the socket works in both directions, and that an additional field such as
  // `at` does no harm.
  await socket.next({ type: 'pong' });

  const { access } = await service.signIn('ana');
  // The path that was already used, an access token in place of a ticket, and no ticket at all.
  // The pattern takes 400 or 401, as a missing ticket may be refused for its form before anybody
  // looks it up.
  for (const other of [path, `/ws/messages/?ticket=${access}`, '/ws/messages/']) {
    await expect(openTestSocket(service, other)).rejects.toThrow(/40[01]/);
  }
});

test('typing reaches the other person of the conversation, and nobody speaks into one of others', async () => {
  const [ana, ben, coach] = [await arrive('ana'), await arrive('ben'), await arrive('coach')];
  const conversationId = talkOf(ana.id, ben.id);
  // The coach isn't in this conversation. Waiting for the pong afterwards makes sure that the
  // typing frame was dealt with before Ana begins.
  coach.socket.say({ type: 'typing.start', conversationId });
  coach.socket.say({ type: 'ping' });
  await coach.socket.next({ type: 'pong' });
  ana.socket.say({ type: 'typing.start', conversationId });
  ana.socket.say({ type: 'typing.stop', conversationId });

  const typing = { conversationId, actorUserId: ana.id };
  // Had the coach's frame been passed on, it would have come first and failed on the actor.
  expect(await ben.socket.next({ type: 'typing.started' })).toMatchObject({ ...typing, actorUsername: 'ana' });
  expect(await ben.socket.next({ type: 'typing.stopped' })).toMatchObject(typing);
  const heard = [...ana.socket.heard, ...ben.socket.heard, ...coach.socket.heard];
  // Frames that `next` has matched are gone from `heard`. What remains shows whether Ana heard her
  // own typing, or the coach heard any.
  expect(heard.filter(({ type }) => type?.startsWith('typing'))).toEqual([]);
});

test('people see when somebody whom they talk with comes, reads and leaves', async () => {
  const ana = await arrive('ana');
  const ben = await arrive('ben');
  await ana.socket.next({ type: 'presence.online', userId: ben.id });
  // A second socket of the same sign-in, so that closing one of them leaves Ben connected.
  const second = await connect(ben.ask);

  const conversationId = talkOf(ana.id, ben.id);
  const words = { conversationId, createdAt: new Date().toISOString(), body: 'Sunday it is.' };
  addPlainMessage(service.data, { ...words, senderId: ana.id });
  // Reading needs an unread message, or nobody would be told; Ana's message just above is that
  // one.
  await ben.ask(`POST /api/messages/conversations/${conversationId}/read/`);
  const { conversation } = await ana.socket.next({ type: 'conversation.updated', conversationId });
  expect(conversation).toMatchObject({ otherParticipant: { username: 'ben' }, otherOnline: true });
  // Ben's reading time is taken after the message was written, and times in ISO form can be
  // compared as text.
  expect((conversation as { otherLastReadAt: string }).otherLastReadAt >= words.createdAt).toBe(true);

  ben.socket.close();
  // Waits until the first socket has really ended before the second closes, so that the two
  // endings come one after the other.
  await ben.socket.closed();
  second.close();
  await ana.socket.next({ type: 'presence.offline', userId: ben.id });
  // `next` took the one announcement. If each closing socket had caused its own, another would be
  // left here.
  expect(ana.socket.heard.filter(({ type }) => type === 'presence.offline')).toEqual([]);
});

test('a socket ends with the sign-in that it belongs to, and the others stay', async () => {
  const [phone, browser] = [await arrive('ana'), await arrive('ana')];
  // Fetched while the sign-in still holds, so its refusal below can only come from the sign-in
  // having ended.
  const unused = await ticketFor(phone.ask);
  // Removing the push device ends the phone's sign-in, and its socket closes without having asked
  // for it.
  await phone.ask('DELETE /api/push/devices/6f1d2c3b-4a59-4e87-9c60-1b2a3d4e5f60/');
  await phone.socket.closed();
  await expect(openTestSocket(service, unused)).rejects.toThrow('401');
  // The same person on another sign-in: its socket must still answer.
  browser.socket.say({ type: 'ping' });
  await browser.socket.next({ type: 'pong' });
});
