import { startConnectivityTracking } from '@/core/connectivity';
import { saveOutboxEntries } from '@/core/queue/storage';
import { reloadOutboxForViewer, startOutboxAutoFlush, useSocialOutbox } from '@/core/queue/store';
import { setActiveViewerScope } from '@/core/session/viewer';
import { useSettingsStore } from '@/core/settings/store';
import { storedFiles, storedFolders } from '@/native/files/fake';
import { sentRequests, server } from '@/native/http/fake';
import type { FormBody } from '@/native/http/types';
import { normalizeRun } from '@/running/records';
import { useRunningStore } from '@/running/store';
import { json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useActivityFeedStore } from './store';

const store = () => useActivityFeedStore.getState();
const shown = () => store().items.map(({ caption, pending = false }) => [caption, pending]);
const isSent = async () => {
  while (useSocialOutbox.getState().entries.some(({ status }) => status !== 'failed')) await settle();
};

const runId = '7';
let stop: (() => void)[] = [];
/** The queue keeps what was refused, for its account. */
let viewerId = 0;
beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  startOver(++viewerId);
  stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
});
afterEach(() => stop.forEach((end) => end()));

const photo = (id: string) => ({ id, type: 'image' as const, uri: `file:///cache/${id}`, width: 4, height: 3 });
const paths = () => sentRequests.map(({ method, url }) => `${method} ${new URL(url).pathname}`);

it('shows a share at once, and the newest of two is what the server gets', async () => {
  server.answer = noAnswer;
  await store().shareRun(runId, { caption: 'Windy' });
  await isSent();
  await store().shareRun(runId, { caption: 'Calm', showMap: false });
  expect(shown()).toEqual([['Calm', true]]);

  const bodies: unknown[] = [];
  server.answer = ({ url, body }) => {
    bodies.push([new URL(url).pathname, JSON.parse(body as string)]);
    return json({ post: { id: '9', runId, caption: 'Calm' } });
  };
  while (shown()[0]![1]) await settle();
  expect(bodies).toEqual([
    ['/api/running/runs/7/share/', expect.objectContaining({ caption: 'Calm', show_map: false, show_splits: true })],
  ]);
  expect(shown()).toEqual([['Calm', false]]);
});

it('tells a waiting share by the figures of its run', async () => {
  server.answer = noAnswer;
  const run = { id: runId, date: '2026-05-04', distance_m: 5200, duration_s: 1560, run_type: 'tempo' };
  useRunningStore.setState({ runs: [normalizeRun(run)] });
  await store().shareRun(runId, {});
  useRunningStore.setState({ runs: [] });
  await store().editCaption(store().items[0]!.id, 'Windy');
  expect(store().items).toMatchObject([
    { caption: 'Windy', distanceKm: 5.2, durationS: 1560, runType: 'tempo', runDate: '2026-05-04', pending: true },
  ]);
  server.answer = () => json({ post: { id: '9', runId, caption: 'Windy' } });
  while (store().items[0]!.pending) await settle();
});

it('sends photos from copies of its own, from the beginning when one of them is lost', async () => {
  const publishedPost = { id: '9', runId, caption: 'Photos' };
  const uploads: string[] = [];
  let isLost = true;
  server.answer = ({ url, body }) => {
    if (url.endsWith('/draft/')) return json({ postId: 9 });
    if (url.endsWith('/publish/')) return json({ post: publishedPost });
    uploads.push((body as FormBody).parts.map((part) => ('file' in part ? part.file.uri : part.value)).join(' '));
    if (uploads.length === 2 && isLost) return noAnswer();
    return json(null, 204);
  };
  for (const id of ['a', 'b']) storedFiles.set(`file:///cache/${id}`, new Uint8Array([1]));
  await store().shareRun(runId, { caption: 'Photos', attachments: [photo('a'), photo('b')] });
  expect(store().items[0]!.media).toMatchObject([{ id: 'a', status: 'pending' }, { id: 'b' }]);
  storedFiles.delete('file:///cache/a');
  while (uploads.length < 2) await settle();
  isLost = false;
  while (store().items[0]!.pending) await settle();

  const [clientId] = /local:[^/]+/.exec(uploads[0]!)!;
  const sent = (id: string) => `image ${id} file:///documents/social-outbox/${clientId}/${id}.jpg`;
  expect(uploads).toEqual([sent('a'), sent('b'), sent('a'), sent('b')]);
  expect(paths().filter((path) => path.endsWith('/publish/'))).toEqual(['POST /api/running/posts/9/publish/']);
  expect(store().items).toMatchObject([publishedPost]);
});

it('says so when a photo has vanished from the phone, and does not try for ever', async () => {
  jest.useFakeTimers();
  server.answer = ({ url }) => (url.endsWith('/draft/') ? json({ postId: 9 }) : json({ post: { id: '9' } }));
  const sharing = store().shareRun(runId, { caption: 'Gone', attachments: [photo('vanished')] });
  await jest.advanceTimersByTimeAsync(120_000);
  await sharing;
  expect(store().items).toMatchObject([{ failure: 'Photo 1: It is no longer on this phone.' }]);
  jest.useRealTimers();
});

it.each([
  ['local:post', 'post.create_media', 'post:local:post', {}],
  ['local:run', 'run.share_media', `run.share:${runId}`, { runId, showMap: true, showSplits: true }],
])(
  'lets a refused photo be taken out of %s, also where an earlier version gave it up',
  async (clientId, kind, dedupeKey, run) => {
    const folder = `file:///documents/social-outbox/${clientId}/`;
    const attachments = ['good', 'moving', 'also-good'].map((id) => ({ ...photo(id), uri: folder + id }));
    storedFolders.add(folder);
    for (const { uri } of attachments) storedFiles.set(uri, new Uint8Array([1]));
    const kept = { id: '1', kind, dedupeKey, createdAt: 1, updatedAt: 1 };
    const payload = { clientId, caption: 'Lake loop', attachments, ...run };
    const lastError = 'This file is no photo that can be shown.';
    await saveOutboxEntries(`user:${++viewerId}`, {
      put: [{ ...kept, payload, status: 'failed', attempts: 8, lastError }],
      remove: [],
    });
    const uploads: unknown[] = [];
    server.answer = ({ url, body }) => {
      if (!url.endsWith('/media/')) return json({ postId: 9, post: { id: '9', caption: 'Lake loop' } });
      const { value } = (body as FormBody).parts[1] as { value: string };
      if (value === 'moving') return json({ detail: lastError }, 400);
      uploads.push(value);
      return json(null, 204);
    };
    setActiveViewerScope(viewerId);
    await reloadOutboxForViewer();
    expect(store().items).toMatchObject([{ caption: 'Lake loop', failure: lastError }]);

    await store().tryPostAgain(clientId);
    await isSent();
    expect(store().items).toMatchObject([{ failure: `Photo 2: ${lastError}`, refusedFile: 'moving' }]);
    uploads.length = 0;
    await store().postWithout(clientId, 'moving');
    await isSent();
    expect(uploads).toEqual(['good', 'also-good']);
    expect(shown()).toEqual([['Lake loop', false]]);
  },
);

it('hides a kind at once, also without reception', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  const kinds = () => store().items.map(({ kind }) => kind);
  const hide = async (...hidden: ('run' | 'text')[]) => {
    await useSettingsStore.getState().setFeedHiddenKinds(hidden);
    await store().refresh();
  };
  const cards = [
    { id: '1', kind: 'run' },
    { id: '2', kind: 'text' },
  ];
  server.answer = () => json({ results: cards });
  await store().refresh();
  server.answer = noAnswer;
  await hide('run');
  expect(kinds()).toEqual(['text']);
  // Whether there are any others is not known.
  await hide('run', 'text');
  expect(store()).toMatchObject({ items: [], isKnown: false });
  await hide();
  expect(kinds()).toEqual(['run', 'text']);
});

it('misses no post when others delete theirs between two pages', async () => {
  let ids = ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h'];
  server.answer = ({ url }) => {
    const offset = Number(new URL(url).searchParams.get('offset'));
    const end = offset + 5;
    const results = ids.slice(offset, end).map((id) => ({ id, kind: 'text' }));
    return json({ results, nextOffset: end < ids.length ? end : null });
  };
  await store().refresh();
  ids = ids.filter((id) => id !== 'a' && id !== 'c');
  await store().loadMore();
  expect(store().items.map(({ id }) => id)).toEqual(['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h']);
});

it('keeps a refused share, and says why', async () => {
  server.answer = () => json({ detail: 'This run does not exist.' }, 404);
  await store().shareRun('0', { caption: 'Windy' });
  await isSent();
  expect(store().items[0]).toMatchObject({ caption: 'Windy', pending: true, failure: 'This run does not exist.' });
});

it('shows the new post of a run whose share with photos was refused before', async () => {
  storedFiles.set('file:///cache/a', new Uint8Array([1]));
  server.answer = () => json({ detail: 'This photo is broken.' }, 400);
  await store().shareRun(runId, { caption: 'Broken', attachments: [photo('a')] });
  await isSent();
  server.answer = ({ url }) =>
    url.endsWith('/draft/') ? json({ postId: 9 }) : json({ post: { id: '9', runId, caption: 'Whole' } });
  await store().shareRun(runId, { caption: 'Whole', attachments: [photo('a')] });
  await isSent();
  expect(shown()).toEqual([['Whole', false]]);
});

it('asks after videos and pictures that the server is still making, for all posts at once', async () => {
  jest.useFakeTimers();
  const video = { id: '1', type: 'video', status: 'processing' };
  const posts = [
    { id: '1', media: [video] },
    { id: '2', mapPreview: { status: 'pending' } },
  ];
  const statusOf = () => store().items.find(({ id }) => id === '1')!.media[0]!.status;
  let answers = 0;
  server.answer = () =>
    json({ results: ++answers < 3 ? posts : [{ id: '1', media: [{ ...video, status: 'ready' }] }] });
  const loaded = store().refresh();
  await jest.advanceTimersByTimeAsync(100);
  await loaded;
  await jest.advanceTimersByTimeAsync(1500);
  expect([answers, statusOf()]).toEqual([2, 'processing']);
  await jest.advanceTimersByTimeAsync(3500);
  expect([answers, statusOf()]).toEqual([3, 'ready']);
  await jest.advanceTimersByTimeAsync(200_000);
  expect(answers).toBe(3);
  jest.useRealTimers();
});
