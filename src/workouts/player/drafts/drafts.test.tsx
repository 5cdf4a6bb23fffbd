/*
 * Tests the life of a draft and of a changed title, from typing to what the server ends up with.
 * The real components, stores and outbox run against a small server in memory, whose library and
 * items the tests read afterwards. Time is faked, so the pauses before focus, search and sending
 * pass only when a test waits. Each test begins with the same workout of two exercises, opened in
 * a new player.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';

import { BASE_URL } from '@/core/api/address';
import { startOutboxAutoFlush } from '@/core/queue/store';
import { sentRequests, server } from '@/native/http/fake';
import { NoAnswerError, type HttpAnswer, type HttpRequest } from '@/native/http/types';
import { startOver } from '@/testing/startOver';

import { useStore } from '../../store';
import { entriesOfDetail } from '../records';
import { showSaved } from '../saving';
import { createPlayer, PlayerContext, type Player } from '../state';
import { DraftDialogs } from './DraftDialogs';
import { PlayerTitle } from './PlayerTitle';
import { leaveTitle } from './titles';
import { TitleSuggestions } from './TitleSuggestions';
import { useDrafts, type Drafts } from './useDrafts';

jest.mock('expo-router', () => ({ router: {} }));
// The screen always counts as focused here; otherwise DraftDialogs would hold back its question
// about a duplicate.
jest.mock('expo-router/react-navigation', () => ({ useIsFocused: () => true }));

// A server with one workout, Squat and Row, and a library that has the Bench Press as well.
interface Item {
  /**
   * Missing for an exercise that is new to the workout; the answer then names it after its
   * exercise, as in "item new1".
   */
  workout_exercise_id?: string;
  exercise_id: string;
  sets: number;
  reps: number;
}
let library: { id: string; name: string; isOwner?: boolean }[];
let items: Item[];
let created = 0;
/**
 * Exercises are looked up in the library each time, so a changed name shows in the next answer
 * without touching the items.
 */
const detail = () => ({
  id: 1,
  title: 'Legs',
  exercises: items.map(({ workout_exercise_id, exercise_id, ...values }, order) => ({
    ...values,
    id: workout_exercise_id ?? `item ${exercise_id}`,
    order,
    exercise: library.find(({ id }) => id === exercise_id),
  })),
});
/** What creates were answered with, by their keys. */
const made = new Map<string | undefined, unknown>();
/**
 * A request with a key that was seen before gets its first answer again and changes nothing. This
 * is what lets a test send a create twice and still expect a single exercise. Requests without a
 * key are carried out each time.
 */
function answer(request: HttpRequest): unknown {
  const key = request.headers['Idempotency-Key'];
  if (!key) return answerAnew(request);
  if (!made.has(key)) made.set(key, answerAnew(request));
  return made.get(key);
}
function answerAnew({ method, url, body }: HttpRequest): unknown {
  const sent = method === 'GET' || !body ? undefined : JSON.parse(String(body));
  if (url.includes('suggest')) {
    const query = decodeURIComponent(/q=([^&]*)/.exec(url)![1]!).toLowerCase();
    return library.filter(({ name }) => name.toLowerCase().includes(query));
  }
  if (url.includes('/api/exercises/')) {
    // Changes the library's own object, so later lookups by the same id find the new name.
    if (method === 'PATCH')
      return Object.assign(
        library.find(({ id }) => url.endsWith(`/${id}/`))!,
        sent,
      );
    // Put at the front, so that the next line can answer with the first of the library. The ids
    // count up as new1, new2 and so on.
    if (method === 'POST') library.unshift({ id: `new${++created}`, isOwner: true, ...sent });
    return method === 'POST' ? library[0] : { results: library };
  }
  // A PUT replaces the whole list of items, so the tests can read from it the order and the values
  // that were sent last.
  if (method === 'PUT') items = sent;
  return detail();
}
const json = (request: HttpRequest): HttpAnswer => ({ status: 200, body: JSON.stringify(answer(request)) });
/** What was asked to be changed, by path. */
const sentTo = (path: string) =>
  sentRequests
    .filter(({ method, url }) => method !== 'GET' && url.startsWith(`${BASE_URL}/api/${path}`))
    .map(({ body }) => JSON.parse(String(body)));

let player: Player;
let drafts: Drafts;
/**
 * Hands the hook's functions to the tests, which call updateField directly instead of typing into
 * a panel.
 */
function Screen() {
  drafts = useDrafts();
  return (
    <>
      <PlayerTitle />
      <TitleSuggestions />
      <DraftDialogs />
    </>
  );
}
/**
 * Moves the faked clock on and lets promises settle in between. Without an argument it only lets
 * waiting answers come through.
 */
const wait = (ms = 0) => act(() => jest.advanceTimersByTimeAsync(ms));
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const field = () => screen.getByRole<HTMLInputElement>('textbox');
const type = (text: string) => {
  field().focus();
  fireEvent.change(field(), { target: { value: text } });
};
/**
 * The 50 ms are the delay after which the title's field takes the focus.
 */
const addDraft = () => {
  act(() => player.getState().openDialog({ name: 'addExercise' }));
  press('New Exercise');
  return wait(50);
};
/**
 * The counter of created exercises is not reset between tests, so an id can be matched only by its
 * beginning.
 */
const NEW = expect.stringMatching(/^new/);
const shownTitles = () => player.getState().entries.map(({ exercise }) => exercise.name);

let viewerId = 0;
let stopSending: () => void;
let stopShowing: () => void;
beforeEach(async () => {
  jest.useFakeTimers();
  jest.spyOn(console, 'warn').mockReturnValue();
  // A different viewer for each test, counted up from 1.
  startOver(++viewerId);
  server.answer = json;
  stopSending = startOutboxAutoFlush();
  // Row belongs to somebody else, so its title can't be changed; the other two are the viewer's
  // own.
  library = ['Squat', 'Row', 'Bench Press'].map((name) => ({ id: name, name, isOwner: name !== 'Row' }));
  items = ['Squat', 'Row'].map((id) => ({ workout_exercise_id: id, exercise_id: id, sets: 3, reps: 8 }));
  // The store has to know the workout's exercises too, since a test compares them with what the
  // player shows.
  await useStore.getState().loadWorkoutExercises('1');
  player = createPlayer('1');
  player.getState().install(entriesOfDetail(detail()));
  stopShowing = showSaved(player);
  render(
    <PlayerContext value={player}>
      <Screen />
    </PlayerContext>,
  );
});
// The screen goes first, because removing a field that is being edited still saves its title.
// Timers left over then run while sending is still on, and the real clock comes back last.
afterEach(async () => {
  cleanup();
  await jest.runOnlyPendingTimersAsync();
  stopShowing();
  stopSending();
  jest.useRealTimers();
});

it('gives a new title to the exercise where it was typed, also when the next one shows by then', async () => {
  press('Edit title');
  await wait(50);
  type(' Front Squat ');
  fireEvent.blur(field());
  // Follows the blur with no wait in between, so the title has to be kept for Squat although Row
  // is the current entry by the time it is sent.
  act(() => player.getState().showNext());
  await wait(1000);
  expect(shownTitles()).toEqual(['Front Squat', 'Row']);
  expect(screen.getByRole('heading').textContent).toBe('Row');
  expect(sentTo('exercises/')).toEqual([{ name: 'Front Squat' }]);
});

it("leaves somebody else's exercise its title", () => {
  act(() => player.getState().showNext());
  expect(screen.getByRole('heading').textContent).toBe('Row');
  expect(screen.queryByRole('button', { name: 'Edit title' })).toBeNull();
});

it('gives an exercise its old title back when the server refuses the new one', async () => {
  press('Edit title');
  await wait(50);
  type('Front Squat');
  server.answer = () => ({ status: 403, body: '' });
  press('Save title');
  // The new title shows before the server has answered; the refusal below takes it back in the
  // player and in the store.
  expect(shownTitles()).toEqual(['Front Squat', 'Row']);
  await wait();
  expect(shownTitles()).toEqual(['Squat', 'Row']);
  expect(useStore.getState().workoutExercisesById['1']!.map(({ name }) => name)).toEqual(['Squat', 'Row']);
});

it('creates one exercise from a title, however often it is saved, and keeps what is typed meanwhile', async () => {
  await addDraft();
  type('Lunge');
  let create = () => {};
  // Only the create is held back until the test calls it, so everything typed in between meets a
  // draft whose exercise is still on its way.
  server.answer = (request) =>
    request.method !== 'POST' ? json(request) : new Promise((resolve) => (create = () => resolve(json(request))));
  press('Save title');
  // Submitting right after the button saves the same title a second time; the requests below still
  // hold one create.
  fireEvent.submit(field());
  await wait(500);
  const { key } = player.getState().currentEntry()!;
  for (const text of ['1', '12']) act(() => drafts.updateField(key, 'reps', text));
  press('Edit title');
  await wait(50);
  type('Walking Lunge');
  create();
  await wait(200);
  // The field is still open, so that nobody is interrupted.
  expect(field().value).toBe('Walking Lunge');
  fireEvent.blur(field());
  await wait(2000);
  // The create carries the first title and the second request only the new name. Sets were never
  // typed and are 0, while reps went from 1 to 12 and end as 12.
  expect(sentTo('exercises/')).toEqual([{ name: 'Lunge', muscleGroup: '' }, { name: 'Walking Lunge' }]);
  expect(items.map(({ exercise_id, sets, reps }) => [exercise_id, sets, reps])).toEqual([
    ['Squat', 3, 8],
    ['Row', 3, 8],
    [NEW, 0, 12],
  ]);
  expect(shownTitles()).toEqual(['Squat', 'Row', 'Walking Lunge']);
});

it('creates one exercise without reception, though it got another title and sets before anybody heard', async () => {
  await addDraft();
  type('Lunge');
  // The create is carried out and its answer stored by key, but the app hears only a network
  // error, for this and for each other request.
  server.answer = (request) => {
    // It arrives, and only the answer is lost.
    if (request.method === 'POST') answer(request);
    throw new NoAnswerError('network');
  };
  press('Save title');
  await wait(500);
  expect(screen.getByRole('heading').textContent).toBe('Lunge');
  const { key } = player.getState().currentEntry()!;
  act(() => drafts.updateField(key, 'sets', '4'));
  press('Edit title');
  await wait(50);
  type('Walking Lunge');
  press('Save title');
  await wait(500);
  server.answer = json;
  // Long enough for what waits in the outbox to be sent again. The repeated create has the same
  // key and gets the stored answer, so the library holds one Lunge, under its newest title.
  await wait(5000);
  expect(shownTitles()).toEqual(['Squat', 'Row', 'Walking Lunge']);
  expect(library.filter(({ name }) => name.includes('Lunge'))).toHaveLength(1);
  expect(items[2]).toMatchObject({ exercise_id: NEW, sets: 4 });
});

// Each row has the button to press, the exercises in the workout afterwards and the number of
// changes sent to the exercises' address. A new exercise needs one, an existing one none.
it.each([
  ['Add Existing Exercise', ['Squat', 'Row', 'Bench Press'], 0],
  ['Create New Anyway', ['Squat', 'Row', NEW], 1],
])('asks before it creates what there is already: %s', async (choice, ids, count) => {
  await addDraft();
  type('bench press');
  fireEvent.blur(field());
  await wait(500);
  expect(screen.getByRole('dialog').textContent).toContain('“bench press” matches');
  // Nothing may be created while the question is still open.
  expect(sentTo('exercises/')).toEqual([]);
  press(choice);
  await wait(500);
  expect(items.map(({ exercise_id }) => exercise_id)).toEqual(ids);
  expect(sentTo('exercises/')).toHaveLength(count);
});

it('holds the question back while something else is being done', async () => {
  await addDraft();
  type('Bench Press');
  fireEvent.blur(field());
  await wait(150);
  act(() => player.getState().openDialog({ name: 'notes', key: 'Squat' }));
  await wait(500);
  expect(screen.queryByText('Exercise already exists')).toBeNull();
  act(() => player.getState().closeDialog());
  // There is no wait after closing the notes, so the match must have been found and kept while
  // they were open.
  expect(screen.getByText('Exercise already exists')).toBeTruthy();
});

it('suggests what fits the newest title, whichever answer comes first', async () => {
  await addDraft();
  const answers: (() => void)[] = [];
  // Keeps each answer back in the order of the requests, so the test can let the second one arrive
  // before the first.
  server.answer = (request) => new Promise((resolve) => answers.push(() => resolve(json(request))));
  // The name stands just before the caption in a suggestion, so it is read from the caption's
  // neighbour.
  const suggested = () => screen.queryAllByText(/tap to add/i).map((note) => note.previousSibling?.textContent);
  type('ro');
  await wait(220);
  type('press');
  await wait(220);
  expect(screen.getByText('Finding matching exercises…')).toBeTruthy();
  answers[1]!();
  await wait();
  expect(suggested()).toEqual(['Bench Press']);
  answers[0]!();
  await wait();
  // The late answer to "ro" holds Row, which must not appear under the title "press".
  expect(suggested()).toEqual(['Bench Press']);

  server.answer = json;
  press(/^Bench Press/);
  await wait(500);
  expect(items.map(({ exercise_id }) => exercise_id)).toEqual(['Squat', 'Row', 'Bench Press']);
  expect(sentTo('exercises/')).toEqual([]);
});

describe('before the player is left', () => {
  const leave = async () => {
    let canLeave: boolean | undefined;
    act(() => void leaveTitle(player).then((result) => (canLeave = result)));
    await wait(500);
    // Gives a function that reads the result. It would be undefined if leaving had not been
    // decided within the 500 ms, which differs from a false.
    return () => canLeave;
  };

  it('creates what has a title, and leaves an empty draft behind', async () => {
    await addDraft();
    // The first draft never gets a title, so only the second one reaches the server.
    await addDraft();
    type('Lunge');
    expect((await leave())()).toBe(true);
    expect(items.map(({ exercise_id }) => exercise_id)).toEqual(['Squat', 'Row', NEW]);
  });

  it('stays for a question, which has its answer once the screen is gone', async () => {
    await addDraft();
    type('Bench Press');
    expect((await leave())()).toBe(false);
    expect(screen.getByRole('dialog')).toBeTruthy();
    // With the screen gone nobody can answer, and the existing Bench Press takes the draft's place
    // instead of a duplicate.
    cleanup();
    await wait(500);
    expect(items.map(({ exercise_id }) => exercise_id)).toEqual(['Squat', 'Row', 'Bench Press']);
  });
});
