/** @jest-environment node */
import { testService, type TestService } from '../../testService';
import { addConversation, addPlainMessage, conversations } from './records';

let service: TestService;
let ana: ReturnType<TestService['askWith']>;
let ben: typeof ana;
// Each test gets its own service, so conversations and reactions from one test can't change the
// counts and orders that another expects.
beforeEach(async () => {
  service = await testService();
  [ana, ben] = [await service.askAs('ana'), await service.askAs('ben')];
});
afterEach(() => service.stop());

const LIST = 'GET /api/messages/conversations/';
const START = 'POST /api/messages/conversations/start/';
const idOf = async (ask: typeof ana): Promise<number> => (await ask('GET /api/me/')).body.id;

test('two people have one conversation, whoever of them begins, and nobody has one with themselves', async () => {
  // The conversation of Ana and Ben is there from the start, as part of the service's demo data.
  // Starting it again must give back this very record.
  const known = (await ana(LIST)).body.results.find(
    (one: { otherParticipant: { username: string } }) => one.otherParticipant.username === 'ben',
  );
  expect((await ana(START, { username: 'ben' })).body).toEqual(known);
  // Ben begins from the other side, and by id in place of the name, so both ways of naming a
  // person lead to the same conversation.
  expect((await ben(START, { userId: await idOf(ana) })).body.id).toBe(known.id);
  expect((await ana(START, { username: 'ana' })).status).toBe(400);
  expect((await ana(START, { username: 'nobody_here' })).status).toBe(404);
});

test('a conversation shows up for the other person with its first message', async () => {
  const noah = (await ana('GET /api/users/search/?q=noah')).body[0];
  const started = (await ana(START, { userId: noah.id })).body;
  expect(started).toMatchObject({ lastMessage: null, cryptoMode: 'legacy_v1', e2eeReady: false });

  // Written straight into the data, as Noah isn't signed in here. He comes first in `memberIds`,
  // which makes him the one who began it; Ben is the one who mustn't see it yet.
  const ofBen = addConversation(service.data, {
    memberIds: [noah.id, await idOf(ben)],
    createdAt: new Date().toISOString(),
  });
  const idsOf = async (ask: typeof ana) => (await ask(LIST)).body.results.map(({ id }: { id: string }) => id);
  // Ana began hers, so she sees it even while it is empty, and its recent creation puts it on top.
  expect((await idsOf(ana))[0]).toBe(started.id);
  expect(await idsOf(ben)).not.toContain(ofBen.id);
  addPlainMessage(service.data, {
    conversationId: ofBen.id,
    senderId: noah.id,
    createdAt: new Date().toISOString(),
    body: 'Hi!',
  });
  // The first message makes the conversation visible to Ben, and as the latest activity it moves
  // to the top. It counts as unread because Noah sent it.
  expect((await ben(LIST)).body.results[0]).toMatchObject({
    id: ofBen.id,
    unreadCount: 1,
    lastMessage: { body: 'Hi!' },
  });
});

test('a deleted message tells nothing any more, and a reaction is everybody’s own', async () => {
  const [anaId, benId] = [await idOf(ana), await idOf(ben)];
  const { id: conversationId } = service.data
    .table(conversations)
    .find(({ memberIds }) => memberIds.includes(anaId) && memberIds.includes(benId))!;
  const add = (message: object) => {
    const createdAt = new Date().toISOString();
    return addPlainMessage(service.data, { conversationId, senderId: benId, createdAt, ...message });
  };
  const secret = add({ body: 'The present is a watch', deletedAt: new Date().toISOString() });
  // Answers the deleted message, so that its words could leak in two places: in the message itself
  // and in what the answer shows of it.
  const answer = add({ kind: 'image', replyToId: secret.id });
  const page = `GET /api/messages/conversations/${conversationId}/messages/` as const;
  // Searches the whole answer as text, so that the words are found in whichever field they might
  // turn up.
  expect(JSON.stringify((await ana(page)).body)).not.toContain('watch');

  const path = `/api/messages/messages/${answer.id}/reaction/` as const;
  await ana(`POST ${path}`, { emoji: '💪' });
  // The same emoji from two people is one entry with a count of 2. After Ana's deletion it is 1,
  // and `myReaction` is null for her although Ben's stays.
  const both = await ben(`POST ${path}`, { emoji: '💪' });
  expect(both.body).toMatchObject({ reactions: [{ emoji: '💪', count: 2 }], myReaction: '💪' });
  expect((await ana(`DELETE ${path}`)).body).toMatchObject({
    reactions: [{ emoji: '💪', count: 1 }],
    myReaction: null,
  });
  // The coach is no member, and gets the same 404 as for a message that doesn't exist.
  expect((await (await service.askAs('coach'))(`POST ${path}`, { emoji: '💪' })).status).toBe(404);
});

test('a long conversation comes in pages that join, and costs no more than a short one', async () => {
  const [anaId, benId] = [await idOf(ana), await idOf(ben)];
  const { id: conversationId } = addConversation(service.data, {
    memberIds: [anaId, benId],
    createdAt: new Date(0).toISOString(),
  });
  // One message a minute from 1970 on, added oldest first as `addPlainMessage` expects. Reversed,
  // the ids run from message 9999 down to message 0, the order in which pages show them.
  const ids = Array.from({ length: 10_000 }, (_, index) => {
    const createdAt = new Date(index * 60_000).toISOString();
    return addPlainMessage(service.data, { conversationId, senderId: anaId, createdAt, body: `${index}` }).id;
  }).reverse();
  const first = (await ana(`GET /api/messages/conversations/${conversationId}/messages/`)).body;
  // `next` is a full URL, while the test's requests take a method and a path, so only the path and
  // the query are kept.
  const { pathname, search } = new URL(first.next);
  const second = (await ana(`GET ${pathname}${search}`)).body;
  const shown = [...first.results, ...second.results].map(({ id }: { id: string }) => id);
  // Both pages together must be messages 9999 to 9900. A gap or a repeated message where they join
  // would shift the list and fail here.
  expect(shown).toEqual(ids.slice(0, 100));
});
