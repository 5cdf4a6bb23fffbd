/*
 * Saves exercises through createExerciseSaver against a small server in memory, to see that a save
 * that breaks off leads to neither a second exercise nor a second upload. Requests end up in
 * server.answer, which works on the variables below and can fail before the work (cutPath) or
 * after it (loseAnswerTo). After a cut nothing has changed on the server; after a lost answer the
 * change is there, though the app doesn't know. beforeEach starts over with one exercise, so the
 * next one made gets id 2.
 */
import { BASE_URL } from '@/core/api/address';
import { clearJsonCache } from '@/core/cache/jsonCache';
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { exerciseCamera } from '@/native/exerciseCamera';
import { storedFiles } from '@/native/files/fake';
import { server } from '@/native/http/fake';
import { NoAnswerError, type HttpAnswer } from '@/native/http/types';

import { createExerciseSaver } from './exerciseSaver';

jest.mock('@/native/exerciseCamera', () => ({ exerciseCamera: { processExerciseVideo: jest.fn() } }));

// A server with the viewer's exercises, newest first, and one workout.
let exercises: { id: number; name: string; muscleGroup: string; thumbnailUrl?: string; processingStatus?: string }[];
/**
 * Ids in the order they were sent, repeats included, so that joining twice would show.
 */
let joined: string[];
/** What repeated requests are answered with. */
let given: Map<string, unknown>;
/** The next request to this path does its work, and its answer gets lost. */
let loseAnswerTo: RegExp | null;
/** Nothing gets through to it. */
let cutPath: RegExp | null;
/** The line breaks with the lost answer. */
let isCutThen: boolean;
/**
 * Counts an upload whose answer got lost too, but not one that was cut, which fails before the
 * work.
 */
let uploads: number;

server.answer = ({ method, url, body, headers }): HttpAnswer => {
  const path = url.replace(BASE_URL, '');
  if (cutPath?.test(path)) throw new NoAnswerError('timeout');
  // Stands before the look at the keys, so this 404 isn't remembered, and the path works again
  // once a new exercise has got id 2.
  if (path.startsWith('/api/exercises/2/') && !exercises.some(({ id }) => id === 2)) return { status: 404, body: '{}' };
  const work = () => {
    const sent = typeof body === 'string' ? JSON.parse(body) : {};
    const [, id] = /exercises\/(\d+)\//.exec(path) ?? [];
    const exercise = exercises.find((one) => one.id === Number(id));
    if (path.endsWith('add_exercises/')) joined.push(...sent.exerciseIds);
    if (path.startsWith('/api/workouts/')) {
      return { id: 3, exercises: joined.map((exerciseId, index) => ({ id: index, exercise: { id: exerciseId } })) };
    }
    // Comes before the checks of the method, so that an upload isn't taken for a change or a new
    // exercise.
    if (path.endsWith('upload-video/')) {
      uploads += 1;
      return Object.assign(exercise!, { thumbnailUrl: '/t.jpg' });
    }
    if (method === 'PATCH') return Object.assign(exercise!, sent);
    if (method === 'POST') {
      exercises = [{ id: exercises.length + 1, ...sent }, ...exercises];
      return exercises[0];
    }
    return exercise ?? { results: exercises };
  };
  // A request without a key gets the number of answers so far, which no earlier one without a key
  // had, so its work is done. A repeated key skips the work and gets the remembered result.
  const key = headers['Idempotency-Key'] ?? String(given.size);
  if (!given.has(key)) given.set(key, work());
  const answer = { status: 200, body: JSON.stringify(given.get(key)) };
  // The work is done by now. The pattern is cleared first, so just one answer gets lost.
  if (loseAnswerTo?.test(path)) {
    loseAnswerTo = null;
    if (isCutThen) cutPath = /./;
    throw new NoAnswerError('timeout');
  }
  return answer;
};

beforeEach(async () => {
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation(() => {});
  resetInMemoryAccountState();
  await clearJsonCache();
  exercises = [{ id: 1, name: 'Squat', muscleGroup: '', thumbnailUrl: '/t.jpg' }];
  joined = [];
  given = new Map();
  cutPath = null;
  isCutThen = false;
  uploads = 0;
  const made = { uri: 'file:///a.mp4', thumbnailUri: 'file:///a.jpg', previewGifUri: 'file:///a.gif' };
  jest
    .mocked(exerciseCamera.processExerciseVideo)
    .mockReset()
    .mockImplementation(async () => {
      Object.values(made).forEach((uri) => storedFiles.set(uri, new Uint8Array(8)));
      return made;
    });
});

/**
 * Has the name of the exercise that is there from the start; the muscle group tells the two apart.
 */
const wanted = { name: 'Squat', muscleGroup: 'Deep', videoUri: 'source', workoutId: '3' };
const shown = { onStatus: jest.fn(), onProgress: jest.fn(), onMade: jest.fn() };

it.each([
  ['the new exercise', /^\/api\/exercises\/$/],
  ['joining the workout', /add_exercises/],
])('makes one exercise when the answer to %s gets lost', async (_, path) => {
  const save = createExerciseSaver();
  loseAnswerTo = path;
  await expect(save({ ...wanted, ...shown })).rejects.toThrow();
  await expect(save({ ...wanted, name: 'Front Squat', ...shown })).resolves.toBe('2');
  expect(exercises.map(({ name, muscleGroup }) => [name, muscleGroup])).toEqual([
    ['Front Squat', 'Deep'],
    ['Squat', ''],
  ]);
  expect(joined).toEqual(['2']);
  // If joining fails, the video was already given and doneUri lets the second save skip it. If
  // making the exercise fails, the first save doesn't get as far as the video. It is processed
  // once either way.
  expect(exerciseCamera.processExerciseVideo).toHaveBeenCalledTimes(1);
});

it('does not send a video again that has arrived though its answer was lost', async () => {
  loseAnswerTo = /upload-video/;
  await expect(createExerciseSaver()({ ...wanted, ...shown })).resolves.toBe('2');
  expect(uploads).toBe(1);

  // Nor when the line is back only for the next try.
  const save = createExerciseSaver();
  loseAnswerTo = /upload-video/;
  isCutThen = true;
  await expect(save({ ...wanted, name: 'Lunge', ...shown })).rejects.toThrow();
  cutPath = null;
  await expect(save({ ...wanted, name: 'Lunge', ...shown })).resolves.toBe('3');
  // One upload from the first half and one for Lunge, which took two saves.
  expect(uploads).toBe(2);
});

it.each([
  ['goes on with the exercise that it had made before the app was closed', false],
  ['makes it anew when it was deleted since', true],
])('%s', async (_, isDeleted) => {
  shown.onMade.mockClear();
  cutPath = /upload-video/;
  await expect(createExerciseSaver()({ ...wanted, ...shown })).rejects.toThrow();
  const [[madeId]] = shown.onMade.mock.calls;
  // The newest stands first, so this removes exercise 2 and leaves the one from the start.
  if (isDeleted) exercises.shift();
  cutPath = null;
  await createExerciseSaver()({ ...wanted, name: 'Front Squat', madeId, ...shown });
  expect(exercises.map(({ name }) => name)).toEqual(['Front Squat', 'Squat']);
  expect(uploads).toBe(1);
});
