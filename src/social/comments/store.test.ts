/** @jest-environment node */
import { startConnectivityTracking } from '@/core/connectivity';
import { reloadOutboxForViewer, startOutboxAutoFlush, tryActionAgain, useSocialOutbox } from '@/core/queue/store';
import { getActiveViewerScope, resetInMemoryAccountState } from '@/core/session/viewer';
import { sentRequests, server } from '@/native/http/fake';
import { json, noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { isPending, type Comment } from './records';
import { rowsOf } from './rows';
import { useCommentStore } from './store';
import { countThread, threadKey } from './threads';

jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

const service = useService('ana');
let ben: Awaited<ReturnType<typeof service.askAs>>;
let postId: string;
let stop: (() => void)[] = [];

beforeAll(async () => {
  ben = await service.askAs('ben');
});
beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  // A new post for each test means a new threadKey, so comments from an earlier test can't show up
  // in a later one.
  const { body } = await ben('POST /api/running/posts/', { caption: 'Sunday?', publish: true });
  postId = body.post.id;
  stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
});
afterEach(() => stop.forEach((end) => end()));

const store = () => useCommentStore.getState();
/**
 * Only loadComments adds a thread to the store, and changeThread passes over those it doesn't
 * find. So a test must load before it writes, or this is undefined.
 */
const thread = () => store().threads[threadKey('run_post', postId)]!;
const load = () => store().loadComments('run_post', postId);
const write = (body: string) => store().createComment('run_post', postId, body);
/** What the list shows, in its order. */
const shown = () =>
  rowsOf(thread()).map((row) => {
    if (row.kind === 'more') return `… ${row.hidden}`;
    return `${row.kind === 'reply' ? '  ' : ''}${row.comment.body}${isPending(row.comment) ? ' (unsent)' : ''}`;
  });
/**
 * Takes the first match, top-level comments before replies, so a test needs a different body for
 * each comment it looks up.
 */
const find = (body: string): Comment =>
  [...thread().items, ...Object.values(thread().replies).flat()].find((comment) => comment.body === body)!;
const waiting = () => useSocialOutbox.getState().entries;
const isSent = async () => {
  // A refused action stays in the outbox as failed, so this doesn't end until that is sent again
  // or discarded.
  while (waiting().length > 0) await settle();
};
const onServer = async (): Promise<string[]> =>
  (await ben(`GET /api/comments/?targetType=run_post&targetId=${postId}`)).body.results.map(
    ({ body, replyCount }: Comment) => `${body} ${replyCount}`,
  );
const benSays = async (body: string, parentId?: string) => {
  const clientId = `local:${body}`;
  if (parentId) return (await ben(`POST /api/comments/${parentId}/replies/`, { body, clientId })).body;
  return (await ben('POST /api/comments/', { targetType: 'run_post', targetId: postId, body, clientId })).body;
};

it('shows a reply at once, below those that were there before it', async () => {
  const { id } = await benSays('Who is in?');
  await benSays('Anyone?', id);
  await load();
  expect(shown()).toEqual(['Who is in?', '… 1']);

  const replying = store().createReply(find('Who is in?'), 'Me!');
  // The reply raises replyCount from 1 to 2 and is itself the one reply in hand, so hiddenReplies
  // still gives 2 - 1 = 1. The check comes before createReply is awaited, while the older replies
  // are still being loaded.
  expect(shown()).toEqual(['Who is in?', '… 1', '  Me! (unsent)']);
  await replying;
  await isSent();
  await settle();
  expect(shown()).toEqual(['Who is in?', '  Anyone?', '  Me!']);
  expect(await onServer()).toEqual(['Who is in? 2']);
});

it('keeps what waits through every answer and a restart, and sends it once', async () => {
  await benSays('Eight?');
  await load();
  let isLost = true;
  // What is written arrives; only the answer is lost.
  server.answer = async (request) => {
    const answer = await service.handle(request);
    return isLost && request.method === 'POST' ? noAnswer() : answer;
  };
  await write('Nine.');
  await store().createReply(find('Eight?'), 'Too early.');
  expect(shown()).toEqual(['Nine. (unsent)', 'Eight?', '  Too early. (unsent)']);

  // Plays the restart: memory is emptied, and reloadOutboxForViewer brings back what the device
  // kept. The viewer must outlast the reset, as the outbox is reloaded for them.
  resetInMemoryAccountState();
  expect(getActiveViewerScope()).not.toBe('anonymous');
  await reloadOutboxForViewer();
  // With no answer at all, "Eight?" can come only from what the device kept. loadComments still
  // logs the error after such a load, hence the silenced console.
  server.answer = noAnswer;
  jest.spyOn(console, 'error').mockImplementationOnce(() => {});
  await load();
  expect(shown()).toEqual(['Nine. (unsent)', 'Eight?', '  Too early. (unsent)']);

  isLost = false;
  server.answer = service.handle;
  for (const { id } of waiting()) await tryActionAgain(id);
  await isSent();
  await load();
  await settle();
  expect(shown()).toEqual(['Nine.', 'Eight?', '  Too early.']);
  // The server had handled both when their answers were lost, and then they were sent again. A
  // second copy would show here as another "Nine." or as "Eight? 2".
  expect(await onServer()).toEqual(['Nine. 0', 'Eight? 1']);
});

describe('a comment that is deleted before the server is known to have it', () => {
  it('is dropped when it was never sent', async () => {
    await load();
    // With the outbox no longer flushing by itself, the comment stays unsent. afterEach calls the
    // same functions again, so they must bear a second call.
    stop.forEach((end) => end());
    await write('Oops');
    await store().deleteComment(find('Oops'));
    expect(waiting()).toEqual([]);
    expect(shown()).toEqual([]);
  });

  it.each(['while it is sent', 'after its answer was lost'])('is gone from the server as well, %s', async (when) => {
    await load();
    let sends = 0;
    server.answer = async (request) => {
      const answer = await service.handle(request);
      // Counts POSTs alone, as && stops before the ++ otherwise, and only once the service has
      // handled them. So when the wait for sends below ends, the comment is on the server. Later
      // POSTs get their answer at once.
      if (request.method === 'POST' && ++sends === 1) {
        if (when === 'after its answer was lost') return noAnswer();
        await settle(50);
      }
      return answer;
    };
    const writing = write('Oops');
    while (sends === 0) await settle(1);
    if (when === 'after its answer was lost') while (waiting()[0]?.status !== 'failed') await settle(1);
    // A lost answer leaves failure null, unlike a refusal, so deleteComment queues a deletion
    // instead of just discarding the entry. Hence the one DELETE expected below.
    await store().deleteComment(find('Oops'));
    expect(shown()).toEqual([]);
    const seen = new Set<string>();
    // Gathers every row shown from here on: a late answer to the POST could bring the comment back
    // for a moment, which a look at the end would miss.
    const unsubscribe = useCommentStore.subscribe(() => shown().forEach((row) => seen.add(row)));
    await writing;
    await isSent();
    unsubscribe();
    expect([...seen]).toEqual([]);
    expect(await onServer()).toEqual([]);
    expect(sentRequests.filter(({ method }) => method === 'DELETE')).toHaveLength(1);
  });
});

it('keeps a refused comment with its reason, to be sent again or discarded', async () => {
  await load();
  server.answer = () => json({ detail: 'Too many comments.' }, 400);
  await write('One');
  await write('Two');
  while (waiting().some(({ status }) => status !== 'failed')) await settle();
  expect(find('One')).toMatchObject({ failure: 'Too many comments.' });
  // Both comments are in the list, but countThread starts at -2 for the two refused ones and adds
  // 1 for each, which makes 0.
  expect(countThread(thread())).toBe(0);

  server.answer = service.handle;
  await store().deleteComment(find('One'));
  expect(shown()).toEqual(['Two (unsent)']);
  await tryActionAgain(waiting()[0]!.id);
  await isSent();
  expect(shown()).toEqual(['Two']);
  expect(await onServer()).toEqual(['Two 0']);
});

it('brings back a comment whose deletion is refused, until it is tried again', async () => {
  await load();
  await write('Oops');
  await isSent();
  server.answer = () => json({ detail: 'Not now.' }, 400);
  await store().deleteComment(find('Oops'));
  while (waiting().some(({ status }) => status !== 'failed')) await settle();
  expect(waiting()).toMatchObject([{ lastError: 'Not now.' }]);
  expect(shown()).toEqual(['Oops']);

  server.answer = service.handle;
  await store().deleteComment(find('Oops'));
  await isSent();
  expect(shown()).toEqual([]);
  expect(await onServer()).toEqual([]);
});

it('pages through a long thread, and keeps the place there until it is opened afresh', async () => {
  for (let number = 0; number <= 30; number += 1) await benSays(String(number));
  await load();
  const firstPage = thread().items.length;
  expect(firstPage).toBeLessThan(31);
  while (thread().nextPage) {
    // Meanwhile another one pushes the others onto the next page.
    await benSays('new');
    // A comment pushed down this way is in the list already and must not show twice. "new" stays
    // out until the first page is asked for again.
    await store().loadMoreComments('run_post', postId);
  }
  const numbers = Array.from({ length: 31 }, (_, index) => String(30 - index));
  expect(shown()).toEqual(numbers);
  await load();
  expect(shown()).toEqual(['new', ...numbers]);
  await store().loadComments('run_post', postId, { afresh: true });
  expect(thread().items).toHaveLength(firstPage);
});

it('opens replies, and those that others have written since', async () => {
  const { id } = await benSays('Who?');
  await benSays('a', id);
  await load();
  await store().loadReplies(id);
  await benSays('b', id);
  await load();
  expect(shown()).toEqual(['Who?', '… 1', '  a']);
  // The first load left no next page, but replyCount is now 2 with one reply loaded. So
  // loadRepliesOf doesn't take the replies as whole and asks for their first page again.
  await store().loadReplies(id);
  expect(shown()).toEqual(['Who?', '  a', '  b']);
});

it('likes with one tap after another, and only what is on the server', async () => {
  await benSays('Nice one');
  await load();
  await store().toggleLike(find('Nice one'));
  expect(find('Nice one')).toMatchObject({ likedByMe: true, likeCount: 1 });
  // toggleLike reverses the likedByMe of the comment it is handed, so each tap must look it up
  // anew. Three taps go true, false, true.
  await store().toggleLike(find('Nice one'));
  await store().toggleLike(find('Nice one'));
  await isSent();
  await load();
  expect(find('Nice one')).toMatchObject({ likedByMe: true, likeCount: 1 });
});

it('shows a comment once whose answer was lost, also before its next try', async () => {
  await benSays('Seven?');
  await load();
  server.answer = async (request) => {
    const answer = await service.handle(request);
    return request.method === 'POST' ? json({}, 503) : answer;
  };
  await write('Half past.');
  while (waiting()[0]?.status !== 'failed') await settle();
  expect(shown()).toEqual(['Half past. (unsent)', 'Seven?']);
  // The page carries the comment's clientId, which withArrived notes in published. From then on
  // withComment passes over the waiting copy, although its entry stays in the outbox.
  await load();
  expect(shown()).toEqual(['Half past.', 'Seven?']);
  expect(waiting()).toHaveLength(1);

  server.answer = service.handle;
  await isSent();
  expect(shown()).toEqual(['Half past.', 'Seven?']);
});
