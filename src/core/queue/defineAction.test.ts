import { answerLater, json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';
import { createAccountStore } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { startConnectivityTracking } from '@/core/connectivity';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { server } from '@/native/http/fake';

import { alsoChanges, defineAction } from './defineAction';
import { reloadOutboxForViewer, startOutboxAutoFlush, tryActionAgain, useSocialOutbox } from './store';

interface Post {
  id: string;
  text: string;
  liked: boolean;
  failed?: string | null;
}
type Posts = readonly Post[];

const like = defineAction<{ id: string; desired: boolean; baseline: boolean }, Posts>('test.like', {
  strategy: 'toggle',
  dedupeKey: ({ id }) => `like:${id}`,
  change: (posts, { id, desired }) => posts.map((post) => (post.id === id ? { ...post, liked: desired } : post)),
  send: async ({ id, desired }) => void (await client.post(`/api/like/${id}/`, { desired })),
});

const without = (posts: Posts, ...ids: string[]) => posts.filter(({ id }) => !ids.includes(id));
const write = defineAction<{ clientId: string; text: string }, Posts, Post>('test.post', {
  keepsRefused: true,
  change: (posts, { clientId, text }) => [{ id: clientId, text, liked: false }, ...without(posts, clientId)],
  refused: (posts, { clientId, text }, { lastError }) => [
    { id: clientId, text, liked: false, failed: lastError },
    ...without(posts, clientId),
  ],
  send: async (payload) => (await client.post<Post>('/api/posts/', payload)).data,
  reconcile: (posts, post, { clientId }) => [post, ...without(posts, clientId, post.id)],
});

const useFeed = createAccountStore<{ posts: Posts }, { load(): Promise<unknown> }>(
  { posts: [] },
  ({ set, isCurrent }) => {
    const copy = createEditedCopy<Posts>([], (posts) => set({ posts }), { isCurrent, actions: [like, write] });
    return { load: () => copy.load<Posts>({ path: '/api/posts/' }, (_, answer) => answer) };
  },
);
/** Another screen that only counts likes. */
const useLikes = createAccountStore<{ likes: number }, object>({ likes: 0 }, ({ set, isCurrent }) => {
  const counted = alsoChanges<number, Parameters<typeof like>[0], void>(like, {
    change: (_, { desired }) => (desired ? 1 : 0),
  });
  createEditedCopy(0, (likes) => set({ likes }), { isCurrent, actions: [counted] });
  return {};
});

const shown = () => useFeed.getState().posts.map(({ text, liked }) => `${text}${liked ? ' ♥' : ''}`);
const a = { id: '1', text: 'a', liked: false };

let stop: (() => void)[] = [];
beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  startOver();
  stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
  server.answer = () => json([a]);
  await useFeed.getState().load();
});
afterEach(() => stop.forEach((end) => end()));

it('shows at once and stays through every answer until the server has it', async () => {
  const waiting = answerLater();
  void like({ id: '1', desired: true, baseline: false });
  expect([shown(), useLikes.getState().likes]).toEqual([['a ♥'], 1]);
  await settle();

  const loading = useFeed.getState().load();
  await settle();
  // The answer doesn't know of the like, which is done while it is on its way.
  waiting[0]!.answer(null);
  await settle();
  waiting[1]!.answer([a, { ...a, id: '2', text: 'b' }]);
  await loading;
  expect(shown()).toEqual(['a ♥', 'b']);
  expect(useSocialOutbox.getState().entries).toEqual([]);
});

it('never goes back to an earlier tap while the device stores the later ones', async () => {
  const waiting = answerLater();
  const seen: string[] = [];
  const unsubscribe = useFeed.subscribe(() => shown()[0] !== seen.at(-1) && seen.push(shown()[0]!));
  for (const desired of [true, false, true]) void like({ id: '1', desired, baseline: !desired });
  await settle(50);
  for (const { answer } of waiting) answer(null);
  await settle(50);
  unsubscribe();
  expect(seen).toEqual(['a ♥', 'a', 'a ♥']);
});

it('leaves a refused tap out, and nothing else', async () => {
  server.answer = ({ url }) => (url.includes('like') ? json({}, 404) : json({ id: '9', text: 'new', liked: false }));
  void like({ id: '1', desired: true, baseline: false });
  void write({ clientId: 'local:1', text: 'new' });
  expect(shown()).toEqual(['new', 'a ♥']);
  await settle(50);
  expect(useFeed.getState().posts).toEqual([{ id: '9', text: 'new', liked: false }, a]);
});

it('keeps what somebody wrote when it is refused, says why, and sends it again', async () => {
  server.answer = () => json({ detail: 'Too long.' }, 400);
  const { entryId } = await write({ clientId: 'local:1', text: 'new' });
  await settle(50);
  expect(useFeed.getState().posts[0]).toMatchObject({ text: 'new', failed: 'Too long.' });

  server.answer = () => json({ id: '9', text: 'new', liked: false });
  await tryActionAgain(entryId);
  await settle(50);
  expect(useFeed.getState().posts.map(({ id }) => id)).toEqual(['9', '1']);
});
