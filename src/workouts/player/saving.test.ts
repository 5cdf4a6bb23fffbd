/*
 * Runs the player's saving against a fake HTTP server that holds one workout, and checks both what
 * the server ends up with and what the player shows. The usual path is to open a player with the
 * loading hook, edit entries, call save, which puts the change into the outbox, and wait until the
 * outbox is empty. Loss of reception is played by a server.answer that throws; reconnect puts a
 * working one back and reloads the outbox. The tests share items, onSaved and server.answer, which
 * beforeEach sets anew, so a test may replace them.
 */
import { renderHook, waitFor } from '@testing-library/react';

import { BASE_URL } from '@/core/api/address';
import { enqueueAction, reloadOutboxForViewer, startOutboxAutoFlush, useSocialOutbox } from '@/core/queue/store';
import { resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { getWorkouts, saveWorkout } from '@/exercises/localWorkouts';
import { useAuthStore } from '@/core/session/store';
import { server } from '@/native/http/fake';
import { NoAnswerError } from '@/native/http/types';
import { settle } from '@/testing/answers';
import { beAway } from '@/testing/beAway';
import { startOver } from '@/testing/startOver';

import { complete } from '../logging/completeAction';
import type { WorkoutExercisePayload, WorkoutItemPayload } from '../records';
import { useStore } from '../store';
import * as cache from '../sync/cache';
import { changeWorkout } from './changeWorkout';
import { queueEarlierChanges } from './earlierChanges';
import { useLoadedEntries } from './loading';
import { entriesOfDetail } from './records';
import { save, showSaved, showWaiting } from './saving';
import { createPlayer, hasExercise, type Player } from './state';

// Runs the task from a plain timer, and the returned function still cancels a task that hasn't run
// yet.
jest.mock('./afterMoving', () => ({
  afterMoving: (task: () => void) => {
    const timer = setTimeout(task);
    return () => clearTimeout(timer);
  },
}));

/** A server with one workout, number 7. */
let items: WorkoutItemPayload[];
/** Called when the server has saved a list and is about to answer. */
let onSaved: () => void;
/**
 * Fits two places: as server.answer it throws before the list changes, as onSaved it throws when
 * the list is already stored and just the answer gets lost.
 */
const lost = () => {
  throw new NoAnswerError('network');
};
/**
 * Sets, reps, weight and rest are the same for each item, so a different number in an expectation
 * must come from an edit.
 */
const itemOf = (id: number, exercise: string, notes: string): WorkoutItemPayload => ({
  ...{ id, notes, sets: 3, reps: 10, weight_kg: 20, rest_sec: 60 },
  exercise: { id: exercise, name: exercise },
});

/**
 * Goes up before each test, so no two tests share a viewer.
 */
let viewerId = 0;
let stopSending: () => void;
beforeEach(async () => {
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockReturnValue();
  startOver(++viewerId);
  useAuthStore.setState({ hasChecked: true });
  stopSending = startOutboxAutoFlush();
  await reloadOutboxForViewer();
  // Squat is there twice, as 1 and 3, so a change that was matched by exercise alone could land on
  // the wrong one.
  items = [itemOf(1, 'squat', 'deep'), itemOf(2, 'row', ''), itemOf(3, 'squat', 'light')];
  onSaved = () => {};
  server.answer = ({ method, url, body }) => {
    // A PUT has to go to the exercises below the workout, other methods to the workout itself. Any
    // other address gets a 404, also the end of a training, unless a test answers it.
    if (url !== `${BASE_URL}/api/workouts/7/${method === 'PUT' ? 'exercises/' : ''}`)
      return { status: 404, body: '{}' };
    if (method === 'PUT') {
      // A PUT replaces the whole list: what the request leaves out is gone from the server.
      items = (JSON.parse(String(body)) as WorkoutExercisePayload[]).map((item, index) => ({
        ...item,
        id: Number(item.workout_exercise_id ?? 10 + index),
        exercise: { id: item.exercise_id, name: item.exercise_id },
      }));
      // Comes after the list is stored and before the answer is returned, so a throw here means
      // saved but not confirmed.
      onSaved();
    }
    return { status: 200, body: JSON.stringify({ id: 7, title: 'Legs', exercises: items }) };
  };
});
afterEach(() => stopSending());

/** There is reception again. */
const reconnect = (answer: typeof server.answer) => {
  // The answer has to be in place before the reload, so that whatever the reload sets going finds
  // reception.
  server.answer = answer;
  return reloadOutboxForViewer();
};
/**
 * One entry that stays in the outbox is enough to fail this. It gets five seconds because waitFor
 * gives up after one by default.
 */
const isAllSent = () => waitFor(() => expect(useSocialOutbox.getState().entries).toEqual([]), { timeout: 5000 });

/**
 * Reads the server's list, such as 'squat: deep', whereas shownNotes reads the player. The two
 * differ while a change is unsaved.
 */
const notes = () => items.map(({ exercise, notes: text }) => `${exercise?.id}: ${text}`);
const shownNotes = (player: Player) => player.getState().entries.map((entry) => entry.notes);

/**
 * A username of null stands for the viewer's own workout. comeBack changes the version from 1 to
 * 2, so a second call passes nothing new.
 */
function open(initialExerciseId?: string, username: string | null = null) {
  const player = createPlayer('7', username);
  const { rerender, unmount } = renderHook(({ version }) => useLoadedEntries(player, initialExerciseId, version), {
    initialProps: { version: '1' },
  });
  return { player, comeBack: () => rerender({ version: '2' }), unmount };
}
/**
 * Resolves as soon as the player has as many entries as the server, which may be before the server
 * has answered. With an empty list or a kept draft the count doesn't fit; those tests use open or
 * openedWithDraft.
 */
async function opened(initialExerciseId?: string) {
  const { player, ...rest } = open(initialExerciseId);
  await waitFor(() => expect(player.getState().entries).toHaveLength(items.length));
  return { player, ...rest };
}

/**
 * Counts one entry more than the server has, for the draft that an earlier player left on the
 * device.
 */
async function openedWithDraft() {
  const { player, ...rest } = open();
  await waitFor(() => expect(player.getState().entries).toHaveLength(items.length + 1));
  return { player, ...rest };
}

it('saves a note before the workout was loaded, and nothing else changes', async () => {
  const player = createPlayer('7');
  const stop = showSaved(player);
  // The entries get blank notes without being marked as changed. If save took these blanks for
  // edits, the server would lose 'deep'.
  const [squat, row, light] = entriesOfDetail({ id: 7, exercises: items }).map((entry) => ({ ...entry, notes: '' }));
  player.getState().install([squat!, row!, light!]);
  player.getState().editValues('3', { notes: 'slow' });
  await save(player);
  await isAllSent();
  expect(notes()).toEqual(['squat: deep', 'row: ', 'squat: slow']);
  expect(items.map(({ reps, weight_kg }) => [reps, weight_kg])).toEqual([
    [10, 20],
    [10, 20],
    [10, 20],
  ]);
  // 'deep' was never typed here: it comes from the answer to the save, which showSaved installs.
  // That is why showSaved has to listen before the save.
  expect(shownNotes(player)).toEqual(['deep', '', 'slow']);
  stop();
});

it('puts an exercise that was picked for a draft in its place, with what was typed there', async () => {
  const { player, comeBack } = await opened('lunge');
  const { key } = player.getState().addDraft();
  player.getState().setDraftTitle(key, 'Lunges');
  player.getState().editValues(key, { reps: '12' });
  player.getState().set({ picking: { key } });
  // The exercise turns up on the server without the player's doing, and comeBack then makes the
  // player load it.
  items = [...items, itemOf(4, 'lunge', '')];
  comeBack();
  // The draft holds the text '12' and the server gets the number 12, so the typed value has moved
  // from the draft to the new exercise and was sent.
  await waitFor(() => expect(items[3]).toMatchObject({ reps: 12 }));
  expect(player.getState().entries.map(({ exerciseId, isDraft }) => [exerciseId, isDraft])).toEqual(
    ['squat', 'row', 'squat', 'lunge'].map((id) => [id, undefined]),
  );
  await waitFor(async () => expect((await getWorkouts())[0]!.exercises).toHaveLength(4));
});

it('puts an exercise in the place of a draft that was begun before the workout had come', async () => {
  // Fills the store first, so the player can show three entries while the server's answer is still
  // held back.
  await useStore.getState().loadWorkoutExercises('7');
  const answer = server.answer;
  let goOn = () => {};
  const isHeld = new Promise<void>((resolve) => (goOn = resolve));
  // Each request waits for the same promise, so a single goOn lets all of them through.
  server.answer = async (request) => (await isHeld, answer(request));
  const { player, comeBack } = open('lunge');
  await waitFor(() => expect(player.getState().entries).toHaveLength(3));
  const { key } = player.getState().addDraft();
  player.getState().editValues(key, { reps: '12' });
  player.getState().set({ picking: { key } });
  goOn();
  await waitFor(() => expect(player.getState().answer).toBe('here'));
  items = [...items, itemOf(4, 'lunge', '')];
  comeBack();
  await waitFor(() => expect(items[3]).toMatchObject({ reps: 12 }));
  expect(player.getState().entries.some(({ isDraft }) => isDraft)).toBe(false);
});

it('has a draft once that was begun while the device still looked up what it keeps', async () => {
  const { player } = open();
  // Added right after opening, without waiting, so the draft exists before the loading has
  // finished.
  const { key } = player.getState().addDraft();
  player.getState().setDraftTitle(key, 'Lunges');
  await waitFor(() => expect(player.getState().answer).toBe('here'));
  expect(player.getState().entries.filter(({ isDraft }) => isDraft)).toHaveLength(1);
});

it.each([
  ['in the same player', false],
  ['after the player was left', true],
])('sends %s what was changed without reception', async (_, isLeft) => {
  const { player, unmount } = await opened();
  const { answer } = server;
  server.answer = lost;
  // Two saves pile up without reception, and the later text has to win: the server ends with
  // 'wider', not 'wide'.
  for (const text of ['wide', 'wider']) {
    player.getState().editValues('2', { notes: text });
    await save(player);
  }
  if (isLeft) unmount();
  await reconnect(answer);
  await isAllSent();
  expect(notes()).toEqual(['squat: deep', 'row: wider', 'squat: light']);
  // Checked only for a player that is still mounted, since the hook of the other one has ended.
  if (!isLeft) expect(player.getState().entries.some(({ unsaved }) => unsaved)).toBe(false);
});

it('sends what was changed in the name of whoever did it, and once', async () => {
  const { player, unmount } = await opened();
  const { answer } = server;
  server.answer = lost;
  player.getState().editValues('2', { notes: 'wide' });
  await save(player);
  unmount();

  // Clears the state in memory before the scope changes, then reloads the outbox for the viewer
  // who is now set.
  const signIn = (id: number) => {
    resetInMemoryAccountState();
    setActiveViewerScope(id);
    return reconnect(answer);
  };
  await signIn(++viewerId);
  // There is no condition to wait for, because the check is that nothing gets sent. Some time has
  // to pass before it means anything.
  await settle(50);
  expect(notes()[1]).toBe('row: ');
  // The line that signed in the other viewer raised viewerId by one, so one less is the viewer who
  // made the change.
  await signIn(viewerId - 1);
  await isAllSent();
  expect(notes()).toEqual(['squat: deep', 'row: wide', 'squat: light']);
});

it('shows what the device keeps before it says that nobody answers, and loses nothing of it', async () => {
  const { player, unmount } = await opened();
  await waitFor(() => expect(player.getState().answer).toBe('here'));
  const { answer } = server;
  server.answer = lost;
  player.getState().editValues('1', { notes: 'heels up' });
  player.getState().setDraftTitle(player.getState().addDraft().key, 'Sled');
  await save(player);
  unmount();

  // The phone has only what the player kept.
  const kept = jest.spyOn(cache, 'waitForAnswer').mockResolvedValue(null);
  // With the store emptied and waitForAnswer giving null, the entries can come neither from memory
  // nor from the server.
  useStore.setState({ workouts: [], workoutExercisesById: {} });
  const { player: next, unmount: leave } = open();
  const failed = jest.fn();
  // Records, at each state that says 'failed', whether an exercise is shown. A single call with
  // true means that the kept entries were there first.
  next.subscribe((state) => state.answer === 'failed' && failed(hasExercise(state)));
  await waitFor(() => expect(failed.mock.calls).toEqual([[true]]));
  // The fourth, empty note belongs to the draft. save leaves drafts out of what it queues, so the
  // draft can only come from the device.
  expect(shownNotes(next)).toEqual(['heels up', '', 'light', '']);
  leave();
  kept.mockRestore();

  await reconnect(answer);
  const { player: last } = await openedWithDraft();
  await isAllSent();
  expect(notes()[0]).toBe('squat: heels up');
  expect(last.getState().entries.at(-1)?.draftTitle).toBe('Sled');
});

it('lays what is changed now over what waits since an earlier player', async () => {
  const { player, unmount } = await opened();
  const { answer } = server;
  server.answer = lost;
  player.getState().editValues('1', { notes: 'heels up' });
  player.getState().editValues('3', { notes: 'slow' });
  await save(player);
  unmount();

  // The device hasn't told yet what waits.
  const next = createPlayer('7');
  next.getState().install(entriesOfDetail({ id: 7, exercises: items }));
  next.getState().editValues('2', { notes: 'wide' });
  next.getState().editValues('3', { notes: 'slower' });
  await save(next);
  await showWaiting(next);
  // Entry 1 was changed only earlier and entry 2 only now. Entry 3 was changed in both players,
  // and the later 'slower' wins over 'slow'.
  expect(shownNotes(next)).toEqual(['heels up', 'wide', 'slower']);
  await reconnect(answer);
  await isAllSent();
  expect(notes()).toEqual(['squat: heels up', 'row: wide', 'squat: slower']);
});

it('keeps what the server refuses, and tries it again with the next player', async () => {
  const { player, unmount } = await opened();
  const { answer } = server;
  // Refuses the PUT alone, so the workout can still be loaded.
  server.answer = (request) => (request.method === 'PUT' ? { status: 400, body: '{}' } : answer(request));
  player.getState().editValues('2', { notes: 'wide' });
  await save(player);
  await waitFor(() => expect(changeWorkout.refused()).toHaveLength(1));
  unmount();
  server.answer = answer;
  // showWaiting lays refused changes over the entries, queues them again with save and then
  // discards the refused actions. Without the discarding the outbox would not become empty.
  const { player: next } = await opened();
  await isAllSent();
  expect(notes()[1]).toBe('row: wide');
  expect(shownNotes(next)[1]).toBe('wide');
});

it('sends what an earlier version has kept beside the queue, before the end of its training', async () => {
  const { answer } = server;
  server.answer = lost;
  const exercises = entriesOfDetail({ id: 7, exercises: items });
  // Both the value and its unsaved mark are needed: hasUnsaved and the queue go by the mark, not
  // by a comparison with the server.
  exercises[1] = { ...exercises[1]!, sets: '5', unsaved: { sets: '5' } };
  await saveWorkout({ id: '7', title: 'Legs', exercises });
  await complete({ workoutId: '7', date: '2027-01-03' });
  // It had queued the same as well, once more after the end.
  await enqueueAction(changeWorkout.kind, { id: '7', title: 'Legs', exercises });
  await queueEarlierChanges();
  let setsAtEnd: unknown;
  await reconnect((request) => {
    if (!request.url.endsWith('/workout-sessions/')) return answer(request);
    // Takes down the sets at the moment the end of the training arrives. A 5 proves that the
    // changed list was sent before it; otherwise it would still be 3.
    setsAtEnd = items[1]?.sets;
    return { status: 200, body: '{}' };
  });
  await isAllSent();
  expect(setsAtEnd).toBe(5);
  // A second call must find nothing left to queue, or the same change would be sent at each start.
  await queueEarlierChanges();
  expect(useSocialOutbox.getState().entries).toEqual([]);
});

it('shows the last exercise that is left when the end of the list goes', async () => {
  const { player, comeBack } = await opened();
  // Two steps lead to the third exercise, index 2. When the list shrinks to one, the index has to
  // come back to 0.
  player.getState().showNext();
  player.getState().showNext();
  items = items.slice(0, 1);
  comeBack();
  await waitFor(() => expect(player.getState().entries).toHaveLength(1));
  expect(player.getState().currentEntry()?.exerciseId).toBe('squat');
});

it('waits for the exercise that was asked for, as long as it can come', async () => {
  await useStore.getState().loadWorkoutExercises('7');
  items = [...items, itemOf(4, 'plank', '')];
  const answer = server.answer;
  let goOn = () => {};
  server.answer = async (request) => {
    // Each request makes a promise of its own and overwrites goOn, so goOn frees just the latest
    // one. Calling it inside waitFor catches a request that comes late.
    await new Promise<void>((resolve) => (goOn = resolve));
    return answer(request);
  };
  const { player } = open('plank');
  await waitFor(() => expect(player.getState().entries).toHaveLength(3));
  // Three entries are installed, yet none counts as shown, because plank may still come with the
  // answer.
  expect(hasExercise(player.getState())).toBe(false);
  await waitFor(() => {
    goOn();
    expect(hasExercise(player.getState())).toBe(true);
  });
  expect(player.getState().currentEntry()?.exerciseId).toBe('plank');

  server.answer = lost;
  const { player: other } = open('sled');
  await waitFor(() => expect(hasExercise(other.getState())).toBe(true));
  // Once the request has failed, sled can't come any more, and the player falls back to the first
  // exercise.
  expect(other.getState()).toMatchObject({ answer: 'failed', currentIndex: 0 });
});

// In the first case the server has stored the exercise already, in the second it has heard
// nothing. Row is in the workout before, so the added row must stay a second one and not be
// merged.
it.each([
  ['the answer to the first try was lost', 'plank', () => (onSaved = lost)],
  ['there was no reception, and the workout has it already', 'row', () => (server.answer = lost)],
])('adds an exercise once when %s', async (_, id, fail) => {
  const { player } = await opened();
  const { key } = player.getState().addDraft();
  player.getState().editValues(key, { reps: '12' });
  player.getState().replaceDraft(key, { id, name: id });
  // Has to be read before fail, which in the second case replaces server.answer.
  const { answer } = server;
  fail();
  await save(player);
  await waitFor(() => expect(changeWorkout.waiting()[0]?.status).toBe('failed'));
  // After the end of a training, changes wait beside those from before.
  player.getState().set({ trainingId: 'next' });
  await save(player);
  const listed = () => useStore.getState().workoutExercisesById['7']!.map((item) => item.name);
  expect(listed()).toEqual(['squat', 'row', 'squat', id]);
  onSaved = () => {};
  await reconnect(answer);
  await isAllSent();
  expect(listed()).toEqual(['squat', 'row', 'squat', id]);
  expect(items.map(({ exercise, reps }) => [exercise?.id, reps])).toEqual([
    ['squat', 10],
    ['row', 10],
    ['squat', 10],
    [id, 12],
  ]);
  // The entry keeps the key of its draft and takes the server's id 13, which is 10 plus index 3.
  expect(player.getState().currentEntry()).toMatchObject({ key, workoutExerciseId: '13' });
  expect(player.getState().currentEntry()?.unsaved).toBeUndefined();
});

it('brings back a draft that the app was closed over, also into an empty workout', async () => {
  items = [];
  const { player, unmount } = open();
  // One entry although the server has none: an empty workout of the viewer's own gets a draft
  // offered.
  await waitFor(() => expect(player.getState().entries).toHaveLength(1));
  const { key } = player.getState().addDraft();
  player.getState().setDraftTitle(key, 'Sled');
  unmount();

  const { player: next } = open();
  await waitFor(() => expect(next.getState().workoutTitle).toBe('Legs'));
  // The array must match in length too, so the kept draft stands alone, without another empty one
  // beside it.
  await waitFor(() => expect(next.getState().entries).toMatchObject([{ key, draftTitle: 'Sled' }]));
});

it('leaves alone what was typed while it saved', async () => {
  const { player } = await opened();
  player.getState().editValues('1', { notes: 'a' });
  // Types while the server has stored 'a' but not answered. The answer brings 'a', and the player
  // must still show 'ab'.
  onSaved = () => player.getState().editValues('1', { notes: 'ab' });
  await save(player);
  await isAllSent();
  expect(shownNotes(player)[0]).toBe('ab');
  onSaved = () => {};
  // 'ab' has to be still marked as unsaved for this save to send anything.
  await save(player);
  await isAllSent();
  expect(notes()[0]).toBe('squat: ab');
});

it("neither sends nor stores anything in the next viewer's name", async () => {
  const { player } = await opened();
  player.getState().editValues('1', { notes: 'mine' });
  // Ends the viewer's session between the edit and the save. save asks isCurrent before it queues,
  // and returns without doing anything.
  resetInMemoryAccountState();
  await save(player);
  await settle();
  expect(notes()[0]).toBe('squat: deep');
  expect(useSocialOutbox.getState().entries).toEqual([]);
});

it('begins with the exercise that was asked for, and with the one that was added meanwhile', async () => {
  const { player, comeBack } = await opened('squat');
  const { showNext, currentEntry } = player.getState();
  // Two entries are squats; the first in the list, with key 1, is taken.
  expect(currentEntry()?.key).toBe('1');
  showNext();
  // Something else comes in before it.
  items = [itemOf(4, 'plank', ''), ...items];
  await useStore.getState().loadWorkoutExercises('7', { force: true });
  player.getState().install(entriesOfDetail({ id: 7, exercises: items }));
  // Row moves from index 1 to 2 when plank comes in before it, and the player stays with the
  // exercise, not with the index.
  expect(currentEntry()?.exerciseId).toBe('row');
  comeBack();
  await waitFor(() => expect(currentEntry()?.exerciseId).toBe('squat'));
});

it('offers a first exercise in an empty workout of the own, and nothing in one of somebody else', async () => {
  items = [];
  const { player, comeBack } = open('plank');
  await waitFor(() => expect(player.getState().entries).toMatchObject([{ isDraft: true }]));
  items = [itemOf(4, 'plank', '')];
  comeBack();
  await waitFor(() => expect(player.getState().entries).toMatchObject([{ exerciseId: 'plank' }]));
  server.answer = () => ({ status: 200, body: JSON.stringify({ id: 7, title: 'Legs', exercises: [] }) });
  const { player: shared } = open(undefined, 'ben');
  // The entries are empty from the beginning, so the check below says something only after the
  // title has come.
  await waitFor(() => expect(shared.getState().workoutTitle).toBe('Legs'));
  expect(shared.getState().entries).toEqual([]);
});

it('opens a workout of which the server says that it has no exercises', () => {
  const answer = { id: 7, title: 'Legs', exercises: null } as unknown as Parameters<typeof entriesOfDetail>[0];
  expect(entriesOfDetail(answer)).toEqual([]);
});

it('has what another phone has changed once somebody is back at the player, and keeps what was changed here', async () => {
  const { player } = await opened();
  const [squat] = player.getState().entries;
  player.getState().editValues(squat!.key, { notes: 'mine' });
  items = items.map((item) => ({ ...item, notes: 'theirs' }));
  beAway(3_600_000);
  // The unsaved note survives the reload, while the two untouched entries take over what the
  // server has.
  await waitFor(() => expect(shownNotes(player)).toEqual(['mine', 'theirs', 'theirs']));
});
