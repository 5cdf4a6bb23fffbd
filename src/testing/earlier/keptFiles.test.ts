/*
 * Checks that posts, messages and exercise films left on a phone keep their files and are sent
 * once, for the user who made them. User 1 first starts without reception and must see all that
 * waits. User 2 then signs in with reception, and only a film may go out. At last user 1 is back
 * and the rest follows. `sentRequests` is emptied before the second and the third part, so
 * `changes` tells only what was sent since then.
 */
import { storedFiles } from '@/native/files/fake';
import { sentRequests, server } from '@/native/http/fake';
import type { HttpRequest } from '@/native/http/types';
import { storedItems } from '@/native/keyValue/fake';

import { json, noAnswer, settle } from '../answers';
import { createFriend, playServer } from '../messageServer';
import kept from './keptFiles.json';
import { leavePhone, openMinutesLater } from './leavePhone';

jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));
// Names index.ts outright, so the test runs with the locks of that file whatever the shorter name
// would lead to.
jest.mock('@/native/locks', () => jest.requireActual('@/native/locks/index.ts'));
/**
 * Jest moves its mock calls to the top of the file and lets their factories use outer variables
 * only if the names begin with `mock`. The value is read when a film is processed, long after this
 * line has run.
 */
const mockCut = {
  uri: 'file:///cache/a.mp4',
  thumbnailUri: 'file:///cache/a.jpg',
  previewGifUri: 'file:///cache/a.gif',
};
jest.mock('@/native/exerciseCamera', () => ({ exerciseCamera: { processExerciseVideo: async () => mockCut } }));

const tokenOf = (userId: number) => `.${btoa(JSON.stringify({ user_id: userId }))}.`;
/**
 * Files are compared by their content, as their addresses may change. A missing file gives an
 * empty text, so the comparison fails instead of the decoding.
 */
const textOf = (uri: string | null | undefined) => new TextDecoder().decode(storedFiles.get(uri!));

/** What a request sends: its JSON, or the texts and files of its form. */
function said({ body }: HttpRequest): string {
  if (typeof body !== 'object') return body ?? '';
  // Parts are joined by spaces in the order of the form, with a file as its content. That is why a
  // photo's request can be recognised below by ending in `lake` or `hill`.
  return body.parts.map((part) => ('file' in part ? textOf(part.file.uri) : part.value)).join(' ');
}
/** All that was sent, with its path. */
const changes = () =>
  sentRequests
    .filter(({ method }) => method !== 'GET')
    .map((request) => `${new URL(request.url).pathname} ${said(request)}`);

/**
 * Has no limit of its own: if the condition never comes true, Jest's timeout ends the test.
 */
async function until(isDone: () => boolean): Promise<void> {
  while (!isDone()) await settle();
}

it('keeps what was left with its files, and sends it once and in nobody else’s name', async () => {
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation(() => {});
  openMinutesLater(kept);
  storedItems.clear();
  server.answer = noAnswer;
  await leavePhone(kept);
  const { prepareViewerCaches } = await import('@/core/session/viewerCaches');
  const { startTasks, tidyTasks } = await import('@/shell/registry');
  // eslint-disable-next-line import/no-restricted-paths -- This is a start of the app.
  await import('@/startup');
  await prepareViewerCaches(tokenOf(1));
  // Importing the startup module only registers these tasks; they run here, once the viewer is
  // known. What they return is kept, to be called at the end.
  const ends = startTasks.all().map((start) => start());
  await settle(300);
  // Tidying must spare the files that something still waits to send. The contents checked below
  // would be missing otherwise.
  for (const tidy of tidyTasks.all()) await tidy();

  const feed = (await import('@/social/feed/store')).useActivityFeedStore.getState;
  await feed().refresh();
  expect(feed().items.map(({ caption, media }) => [caption, media.map(({ imageUrl }) => textOf(imageUrl))])).toEqual([
    ['Up the hill', ['hill']],
    ['The lake, this morning', ['lake', 'swan']],
  ]);

  const messages = (await import('@/messaging/store')).useMessageStore.getState;
  // Without reception this may be rejected, which is no matter here: the waiting messages must be
  // shown all the same.
  await messages()
    .resumePendingOutbox({ id: 1 })
    .catch(() => {});
  const waiting = messages().messagesByConversation[kept.conversation]!;
  // Shows a message by its text or, if it has none, by the content of its first attachment.
  expect(waiting.map(({ body, attachments: [photo] }) => body || textOf(photo?.fileUrl))).toEqual([
    'oats',
    'Look what I eat',
  ]);

  const { getCachedMediaUri } = await import('@/core/media/mediaCache');
  expect(textOf(await getCachedMediaUri('http://localhost/media/demo/people/ben.jpg?signature=2'))).toBe('ben');
  const { getCachedHlsUri } = await import('@/exercises/hls/segmentCache');
  const film = await getCachedHlsUri('http://localhost/api/exercises/22/hls/master.m3u8');
  expect(textOf(film)).toContain('file:///cache/trenix-hls-segment-cache/');
  const weather = (await import('@/health/weather/store')).useWeatherStore.getState;
  await weather().refresh();
  expect(weather()).toMatchObject({ temperatureC: 9.5, weatherCode: 51 });
  const { allJobs } = await import('@/exercises/uploads/jobList');
  const uploads = () => Object.fromEntries(allJobs().map(({ name, status }) => [name, status]));
  expect(uploads()).toMatchObject({ Press: 'failed', Row: 'completed' });

  // Somebody else signs in where there is reception. Only the films go on, each under a right of its own.
  const played = playServer(await createFriend());
  // Relies on the order of the jobs: the first must be Lunge and the second Squat, or each would
  // get the other's answer below.
  const [lunge, squat] = allJobs().map(({ id }) => `/exercise-upload-sessions/${id}/`);
  // Answers by a piece of the path. Lunge's session still waits for its film, while Squat's is
  // ready and needs no upload. A device id found among the kept secrets is refused with 409. Post
  // 91 comes from the new post and 92 from the shared run's draft, and publishing reads the id
  // back from the address: `posts/91/publish/` gives 91.
  played.before = {
    [lunge!]: () => json({ status: 'waiting', exerciseId: null }),
    // Its recording is gone, since the earlier version had sent it at last.
    [squat!]: () => json({ status: 'ready', exerciseId: '31' }),
    // The engine of that version has taken the device's keys with it.
    '/e2ee/devices/': ({ deviceId }) =>
      Object.values(kept.secrets).includes(String(deviceId))
        ? json({ code: 'message_device_new_identity_required' }, 409)
        : undefined,
    '/video/': () => json({ exerciseId: '32' }),
    '/posts/': () => json({ postId: '91' }),
    '/draft/': () => json({ postId: '92' }),
    '/publish/': (_, { url }) =>
      json({ post: { id: /\d+(?=\/publish)/.exec(url)![0], caption: 'The lake, this morning' } }),
  };
  sentRequests.length = 0;
  await prepareViewerCaches(tokenOf(2));
  await until(() => uploads().Lunge === 'completed' && uploads().Squat === 'completed');
  // Their own messaging device may be there by now, which is nobody else's business.
  const ofOthers = changes().filter((change) => !change.startsWith('/api/messages/e2ee/devices/'));
  // One upload in all: Lunge's film. Squat was finished without one, and nothing of user 1's posts
  // or messages may go out while user 2 is signed in.
  expect(ofOthers).toEqual([expect.stringMatching(/upload-sessions.*\/video\/ /)]);

  sentRequests.length = 0;
  await prepareViewerCaches(tokenOf(1));
  await messages().resumePendingOutbox({ id: 1 });
  const { tryActionAgain, useSocialOutbox } = await import('@/core/queue/store');
  // The condition also does work: each time it is asked, it tries the failed actions again. Posts
  // and messages wait in different places, so both the queue's entries and the stored count of
  // user 1's messages must have come down to nothing.
  await until(() => {
    const { entries } = useSocialOutbox.getState();
    for (const { id, status } of entries) if (status === 'failed') void tryActionAgain(id);
    return entries.length === 0 && storedItems.get('@kavel-message-outbox-pending-v1:1') === '0';
  });
  const isOfPosts = (change: string) => change.startsWith('/api/running/');
  // Sorted, because the order of sending isn't fixed; the expected list is in that sorted order.
  // Lists must match in full, so a photo or a post sent twice would fail here. The lake and the
  // swan belong to post 91, the hill to post 92.
  expect(changes().filter(isOfPosts).sort()).toEqual([
    expect.stringMatching(/^\/api\/running\/posts\/ .*The lake/),
    expect.stringMatching(/posts\/91\/media\/ image \S+ lake$/),
    expect.stringMatching(/posts\/91\/media\/ image \S+ swan$/),
    expect.stringMatching(/posts\/91\/publish\/ $/),
    expect.stringMatching(/posts\/92\/media\/ image \S+ hill$/),
    expect.stringMatching(/posts\/92\/publish\/ $/),
    expect.stringMatching(/runs\/126\/share\/draft\/ .*Up the hill/),
  ]);
  const sent = changes().filter((change) =>
    change.startsWith(`/api/messages/conversations/${kept.conversation}/messages/`),
  );
  // Exactly two, one for each message that was waiting: more would mean that one was sent again.
  expect(sent).toHaveLength(2);
  for (const end of ends) end?.();
  jest.useRealTimers();
});
