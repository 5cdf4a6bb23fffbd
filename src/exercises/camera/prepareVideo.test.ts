/*
 * Checks the preparation of a video with a mocked device processor and fake files: which range is
 * cut, what the form gets, and which answers are refused. By default the processor names three
 * files that exist and aren't empty, and each failing case spoils one part of that.
 */
import { exerciseCamera } from '@/native/exerciseCamera';
import { storedFiles } from '@/native/files/fake';
import type { FormBody } from '@/native/http/types';

import { appendPreparedExerciseVideo, prepareExerciseVideoForUpload } from './prepareVideo';

jest.mock('@/native/exerciseCamera', () => ({ exerciseCamera: { processExerciseVideo: jest.fn() } }));

const process = jest.mocked(exerciseCamera.processExerciseVideo);
const made = { uri: 'file:///cache/a.mp4', thumbnailUri: 'file:///cache/a.jpg', previewGifUri: 'file:///cache/a.gif' };
/**
 * Eight bytes are enough to pass the check for empty files.
 */
const store = (...uris: string[]) => uris.forEach((uri) => storedFiles.set(uri, new Uint8Array(8)));

beforeEach(() => {
  storedFiles.clear();
  store(...Object.values(made));
  // mockReset also removes the answer of the test before, such as a promise that never settles.
  process.mockReset().mockResolvedValue(made);
});

// A start that is negative or not a number becomes 0. An end equal to the start is moved half a
// second on, from 10 to 10.5, and an end of 500 is cut to 70, 60 seconds after the start.
it.each([
  [{}, 0, 60],
  [{ startSec: -3 }, 0, 60],
  [{ startSec: NaN, endSec: 5 }, 0, 5],
  [{ startSec: 10 }, 10, 70],
  [{ startSec: 10, endSec: 10 }, 10, 10.5],
  [{ startSec: 10, endSec: 500 }, 10, 70],
])('cuts %j from %d to %d', async (range, start, end) => {
  await prepareExerciseVideoForUpload({ sourceUri: 'source', ...range });
  expect(process).toHaveBeenCalledWith('source', start, end);
});

it('tells how far it is, and adds the files to a form under a new name each time', async () => {
  const onStatus = jest.fn();
  const prepared = await prepareExerciseVideoForUpload({ sourceUri: 'source', onStatus });
  expect(onStatus.mock.calls.flat()).toEqual([
    'Optimizing video on device…',
    'Verified generated video, thumbnail and GIF…',
  ]);

  const forms: FormBody[] = [{ parts: [] }, { parts: [] }];
  // The same prepared files go into both forms, as when an upload is tried again; only the
  // generated names differ.
  for (const form of forms) await appendPreparedExerciseVideo(form, prepared);
  const [first, second] = forms.map(({ parts }) => parts);
  const file = (uri: string, ending: string, type: string) => ({
    file: { uri, name: expect.stringMatching(new RegExp(`^exercise-video-mobile-\\d+-[a-z0-9]+${ending}$`)), type },
  });
  expect(first).toEqual([
    { name: 'video', ...file(made.uri, '\\.mp4', 'video/mp4') },
    { name: 'thumbnail', ...file(made.thumbnailUri, '-thumbnail\\.jpg', 'image/jpeg') },
    { name: 'previewGif', ...file(made.previewGifUri, '-preview\\.gif', 'image/gif') },
    { name: 'processedOnDevice', value: 'true' },
  ]);
  expect(first).not.toEqual(second);
});

it.each([
  ['an address is missing', { ...made, previewGifUri: '' }, 'did not generate all required files'],
  [
    'a file is missing',
    { ...made, uri: 'file:///cache/b.mp4' },
    'Generated processed video does not exist: file:///cache/b.mp4',
  ],
  [
    'a file is empty',
    { ...made, thumbnailUri: 'file:///cache/empty' },
    'Generated thumbnail is empty: file:///cache/empty',
  ],
])('fails when %s', async (_, answer, message) => {
  // This file exists with no bytes, so it passes the check for existence and fails the one for
  // size.
  storedFiles.set('file:///cache/empty', new Uint8Array());
  process.mockResolvedValue(answer);
  await expect(prepareExerciseVideoForUpload({ sourceUri: 'source' })).rejects.toThrow(message);
});

it('stops waiting after a while', async () => {
  // The fake clock must be in place before the call, or the timeout would run on the real one.
  jest.useFakeTimers();
  process.mockReturnValue(new Promise(() => {}));
  // The expectation is attached before time moves on, so the rejection finds a handler when it
  // comes.
  const failure = expect(prepareExerciseVideoForUpload({ sourceUri: 'source' })).rejects.toThrow(
    'Device video processing timed out',
  );
  await jest.advanceTimersByTimeAsync(190_000);
  await failure;
  jest.useRealTimers();
});
