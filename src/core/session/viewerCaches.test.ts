/*
 * Checks when a change of viewer empties memory and caches, and when the new viewer's scope is
 * written to the device. Each run loads the modules afresh over a fresh fake key-value store, so
 * one run hands its leftovers to the next through the argument of `startRun`. Resets, emptyings
 * and followers push into one `steps` array, which makes their order comparable. The key is
 * written after the emptying has ended, hence the `settle` before those checks.
 */
import { settle } from '@/testing/answers';

jest.mock('../cache/jsonCache', () => ({ clearJsonCache: jest.fn(async () => {}) }));

const VIEWER_KEY = '@trenix:cache-viewer:v1';
const tokenOf = (userId: number) => `.${btoa(JSON.stringify({ user_id: userId }))}.`;

/** One run of the app on a device whose caches hold somebody's data. */
async function startRun(remembered?: string) {
  jest.resetModules();
  const { storedItems } = await import('@/native/keyValue/fake');
  // Must be stored before `viewerCaches` is imported below, since that module reads the key while
  // it loads.
  if (remembered) storedItems.set(VIEWER_KEY, remembered);
  const { registerAccountReset, getActiveViewerScope } = await import('./viewer');
  const { clearJsonCache } = await import('../cache/jsonCache');
  const steps: string[] = [];
  registerAccountReset(() => steps.push('reset'));
  jest.mocked(clearJsonCache).mockImplementation(async () => void steps.push(`empty for ${getActiveViewerScope()}`));
  return { ...(await import('./viewerCaches')), clearJsonCache: jest.mocked(clearJsonCache), steps, storedItems };
}

beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

it('keeps everything for the same viewer, and tells the followers each time', async () => {
  const run = await startRun('user:1');
  run.registerViewerFollower((scope) => run.steps.push(scope));
  await run.prepareViewerCaches(tokenOf(1));
  await run.prepareViewerCaches(tokenOf(1));
  expect(run.steps).toEqual(['user:1', 'user:1']);

  run.registerViewerFollower((scope) => run.steps.push(`late ${scope}`));
  expect(run.steps).toEqual(['user:1', 'user:1', 'late user:1']);
});

it('empties memory and caches before the next viewer is there, and remembers them afterwards', async () => {
  const run = await startRun('user:1');
  run.registerViewerFollower((scope) => run.steps.push(scope));
  await run.prepareViewerCaches(tokenOf(2));
  // The emptying sees `anonymous` although the device held data of `user:1`: a fresh run starts
  // out anonymous, and the scope moves to `user:2` after the emptying has begun.
  expect(run.steps).toEqual(['reset', 'empty for anonymous', 'user:2']);
  await settle();
  expect(run.storedItems.get(VIEWER_KEY)).toBe('user:2');

  run.clearViewerCaches();
  expect(run.steps.slice(3)).toEqual(['reset', 'empty for user:2', 'anonymous']);
  await settle();
  expect(run.storedItems.get(VIEWER_KEY)).toBe('anonymous');
});

it.each([
  ['fails', () => Promise.reject(new Error('disk'))],
  ['hangs', () => new Promise(() => {})],
])('lets the viewer in though a cache %s, and leaves the rest to the next start', async (_, empty) => {
  const run = await startRun('user:1');
  run.registerViewerCache(empty);
  await run.prepareViewerCaches(tokenOf(2));
  // This cache empties without trouble, but its emptying also waits for the former one. Without
  // that link its success would store `user:2` while the first cache is still full.
  run.registerViewerCache(async () => {});
  await settle();
  expect(run.storedItems.has(VIEWER_KEY)).toBe(false);

  // With no key left, the next run remembers null, which differs from `user:2`, so it empties
  // again.
  const next = await startRun(run.storedItems.get(VIEWER_KEY));
  await next.prepareViewerCaches(tokenOf(2));
  expect(next.clearJsonCache).toHaveBeenCalledTimes(1);
});

it('empties a cache that joins late only if the viewer has changed in this run', async () => {
  const run = await startRun('user:1');
  const [early, late] = [jest.fn(async () => {}), jest.fn(async () => {})];
  await run.prepareViewerCaches(tokenOf(1));
  run.registerViewerCache(early);
  expect(early).not.toHaveBeenCalled();

  await run.prepareViewerCaches(tokenOf(2));
  run.registerViewerCache(late);
  expect(early).toHaveBeenCalledTimes(1);
  expect(late).toHaveBeenCalledTimes(1);
  await settle();
  expect(run.storedItems.get(VIEWER_KEY)).toBe('user:2');
});

it('remembers nobody before their own emptying is done', async () => {
  const run = await startRun('user:1');
  let finishFirst = () => {};
  const empty = jest.fn(() => new Promise<void>((resolve) => (finishFirst = resolve)));
  run.registerViewerCache(empty);
  await run.prepareViewerCaches(tokenOf(2));
  // `finishFirst` is overwritten at each emptying, so the first one's resolver is kept here.
  // Ending it stores nothing, because the change to user 3 has begun a newer emptying; otherwise
  // `user:3` would be remembered while its own was still pending.
  const finish = finishFirst;
  await run.prepareViewerCaches(tokenOf(3));
  finish();
  await settle();
  expect(run.storedItems.has(VIEWER_KEY)).toBe(false);
  finishFirst();
  await settle();
  expect(run.storedItems.get(VIEWER_KEY)).toBe('user:3');
});
