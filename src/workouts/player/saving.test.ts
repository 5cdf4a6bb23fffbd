import { renderHook, waitFor } from '@testing-library/react';

import { BASE_URL } from '@/core/api/address';
import { leadsOutbox, startOutboxAutoFlush, useSocialOutbox } from '@/core/queue/store';
import { useUnkept } from '@/core/unkept';
import { resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { getWorkouts, keepThroughClosing } from '@/exercises/localWorkouts';
import { server } from '@/native/http/fake';
import { NoAnswerError } from '@/native/http/types';
import { storedItems } from '@/native/keyValue/fake';
import { emptyDatabases, sqliteFailure } from '@/native/sqlite/fake';
import { settle } from '@/testing/answers';
import { beAway } from '@/testing/beAway';

import type { WorkoutExercisePayload, WorkoutItemPayload } from '../records';
import { useStore } from '../store';
import * as cache from '../sync/cache';
import { sendKeptChanges } from './keptChanges';
import { useLoadedEntries } from './loading';
import { openPlayers } from './openPlayers';
import { entriesOfDetail, keepOnDevice, save } from './saving';
import { createPlayer, hasExercise, type Player } from './state';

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
const lost = () => {
  throw new NoAnswerError('network');
};
const itemOf = (id: number, exercise: string, notes: string): WorkoutItemPayload => ({
  ...{ id, notes, sets: 3, reps: 10, weight_kg: 20, rest_sec: 60 },
  exercise: { id: exercise, name: exercise },
});

beforeEach(() => {
  jest.spyOn(console, 'log').mockReturnValue();
  jest.spyOn(console, 'warn').mockReturnValue();
  jest.spyOn(console, 'error').mockReturnValue();
  resetInMemoryAccountState();
  setActiveViewerScope(1);
  sqliteFailure.onStatement = undefined;
  emptyDatabases();
  items = [itemOf(1, 'squat', 'deep'), itemOf(2, 'row', ''), itemOf(3, 'squat', 'light')];
  onSaved = () => {};
  server.answer = ({ method, url, body }) => {
    if (url !== `${BASE_URL}/api/workouts/7/${method === 'PUT' ? 'exercises/' : ''}`)
      return { status: 404, body: '{}' };
    if (method === 'PUT') {
      items = (JSON.parse(String(body)) as WorkoutExercisePayload[]).map((item, index) => ({
        ...item,
        id: Number(item.workout_exercise_id ?? 10 + index),
        exercise: { id: item.exercise_id, name: item.exercise_id },
      }));
      onSaved();
    }
    return { status: 200, body: JSON.stringify({ id: 7, title: 'Legs', exercises: items }) };
  };
});

const notes = () => items.map(({ exercise, notes: text }) => `${exercise?.id}: ${text}`);
const shownNotes = (player: Player) => player.getState().entries.map((entry) => entry.notes);

function open(initialExerciseId?: string, username: string | null = null) {
  const player = createPlayer('7', username);
  const { rerender, unmount } = renderHook(({ version }) => useLoadedEntries(player, initialExerciseId, version), {
    initialProps: { version: '1' },
  });
  return { player, comeBack: () => rerender({ version: '2' }), unmount };
}
async function opened(initialExerciseId?: string) {
  const { player, ...rest } = open(initialExerciseId);
  await waitFor(() => expect(player.getState().entries).toHaveLength(items.length));
  return { player, ...rest };
}

async function openedWithDraft() {
  const { player, ...rest } = open();
  await waitFor(() => expect(player.getState().entries).toHaveLength(items.length + 1));
  return { player, ...rest };
}

it('saves a note before the workout was loaded, and nothing else changes', async () => {
  const player = createPlayer('7');
  const [squat, row, light] = entriesOfDetail({ id: 7, exercises: items }).map((entry) => ({ ...entry, notes: '' }));
  player.getState().install([squat!, row!, light!]);
  player.getState().editValues('3', { notes: 'slow' });
  expect(await save(player)).toBe(true);
  expect(notes()).toEqual(['squat: deep', 'row: ', 'squat: slow']);
  expect(items.map(({ reps, weight_kg }) => [reps, weight_kg])).toEqual([
    [10, 20],
    [10, 20],
    [10, 20],
  ]);
  expect(shownNotes(player)).toEqual(['deep', '', 'slow']);
});

it('puts an exercise that was picked for a draft in its place, with what was typed there', async () => {
  const { player, comeBack } = await opened('lunge');
  const { key } = player.getState().addDraft();
  player.getState().setDraftTitle(key, 'Lunges');
  player.getState().editValues(key, { reps: '12' });
  keepOnDevice(player);
  player.getState().set({ picking: { key } });
  items = [...items, itemOf(4, 'lunge', '')];
  comeBack();
  await waitFor(() => expect(items[3]).toMatchObject({ reps: 12 }));
  expect(player.getState().entries.map(({ exerciseId, isDraft }) => [exerciseId, isDraft])).toEqual(
    ['squat', 'row', 'squat', 'lunge'].map((id) => [id, undefined]),
  );
  expect((await getWorkouts())[0]!.exercises).toHaveLength(4);
});

it('puts an exercise in the place of a draft that was begun before the workout had come', async () => {
  await useStore.getState().loadWorkoutExercises('7');
  const answer = server.answer;
  let goOn = () => {};
  const isHeld = new Promise<void>((resolve) => (goOn = resolve));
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
  const { key } = player.getState().addDraft();
  player.getState().setDraftTitle(key, 'Lunges');
  keepOnDevice(player);
  await waitFor(() => expect(player.getState().answer).toBe('here'));
  expect(player.getState().entries.filter(({ isDraft }) => isDraft)).toHaveLength(1);
  player.getState().emptyDrafts();
  keepOnDevice(player);
});

it('keeps what was changed when the app is closed before a slow device has told what it keeps', async () => {
  const stop = keepThroughClosing();
  const { player, unmount } = open();
  const { key } = player.getState().addDraft();
  player.getState().setDraftTitle(key, 'Lunges');
  keepOnDevice(player);
  const visibility = jest.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  document.dispatchEvent(new Event('visibilitychange'));
  expect([...storedItems.values()].join()).toContain('Lunges');
  visibility.mockRestore();
  document.dispatchEvent(new Event('visibilitychange'));
  player.getState().emptyDrafts();
  unmount();
  stop();
  await settle();
});

it("keeps what couldn't be saved, also after the player was left, and saves it with the next load", async () => {
  const { player, unmount } = await opened();
  onSaved = lost;
  const before = items;
  player.getState().editValues('2', { notes: 'wide' });
  expect(await save(player)).toBe(false);
  expect(player.getState().saveError).toBe('Could not save your changes. They are kept on this phone.');
  unmount();

  [items, onSaved] = [before, () => {}];
  const { player: next } = await opened();
  await waitFor(() => expect(notes()).toEqual(['squat: deep', 'row: wide', 'squat: light']));
  await waitFor(() => expect(next.getState().entries.some(({ unsaved }) => unsaved)).toBe(false));
  expect(shownNotes(next)).toEqual(['deep', 'wide', 'light']);
});

it('sends what a full phone could not keep, also after the player was left', async () => {
  const { player, unmount } = await opened();
  const before = items;
  onSaved = lost;
  sqliteFailure.onStatement = new Error('database or disk is full');
  player.getState().editValues('2', { notes: 'wide' });
  keepOnDevice(player);
  await waitFor(() => expect(useUnkept.getState().subjects).toEqual(['workouts']));
  expect(await save(player)).toBe(false);
  expect(player.getState().saveError).toBe('Could not save your changes. Keep the app open until they are sent.');
  unmount();

  [items, onSaved] = [before, () => {}];
  await waitFor(() => expect(leadsOutbox()).toBe(true));
  await sendKeptChanges();
  expect(notes()).toEqual(['squat: deep', 'row: wide', 'squat: light']);
  await waitFor(() => expect(useUnkept.getState().subjects).toEqual([]));
});

it('lets the queue send what could not be saved, with the same player and without it', async () => {
  // Whose queue is empty.
  setActiveViewerScope(3);
  const stop = startOutboxAutoFlush();
  for (const isLeft of [false, true]) {
    const { player, unmount } = await opened();
    openPlayers.add(player);
    const before = items;
    onSaved = lost;
    player.getState().editValues('2', { notes: `wide ${isLeft}` });
    expect(await save(player)).toBe(false);
    if (isLeft) openPlayers.delete(player);
    [items, onSaved] = [before, () => {}];
    await waitFor(() => expect(notes()[1]).toBe(`row: wide ${isLeft}`), { timeout: 5000 });
    if (!isLeft) await waitFor(() => expect(player.getState().saveError).toBeNull());
    await waitFor(() => expect(useSocialOutbox.getState().entries).toEqual([]));
    openPlayers.delete(player);
    unmount();
  }
  stop();
});

it('sends what was kept without a player, in the name of whoever changed it', async () => {
  const { player, unmount } = await opened();
  await waitFor(() => expect(player.getState().answer).toBe('here'));
  onSaved = lost;
  const before = items;
  player.getState().editValues('2', { notes: 'wide' });
  await save(player);
  unmount();
  [items, onSaved] = [before, () => {}];

  resetInMemoryAccountState();
  setActiveViewerScope(2);
  await sendKeptChanges();
  expect(notes()[1]).toBe('row: ');
  resetInMemoryAccountState();
  setActiveViewerScope(1);
  await sendKeptChanges();
  expect(notes()).toEqual(['squat: deep', 'row: wide', 'squat: light']);
  items = before;
  await sendKeptChanges();
  expect(notes()[1]).toBe('row: ');
});

it('shows what the device keeps before it says that nobody answers, and loses nothing of it', async () => {
  const { player, unmount } = await opened();
  onSaved = lost;
  const before = items;
  player.getState().editValues('1', { notes: 'heels up' });
  const { key } = player.getState().addDraft();
  player.getState().setDraftTitle(key, 'Sled');
  await save(player);
  unmount();

  [items, onSaved] = [before, () => {}];
  const answer = server.answer;
  server.answer = lost;
  resetInMemoryAccountState();
  setActiveViewerScope(1);
  // The phone has only what the player kept.
  const kept = jest.spyOn(cache, 'waitForAnswer').mockResolvedValue(null);
  const { player: next, unmount: leave } = open();
  const failed = jest.fn();
  next.subscribe((state) => state.answer === 'failed' && failed(hasExercise(state)));
  await waitFor(() => expect(failed.mock.calls).toEqual([[true]]));
  expect(shownNotes(next)).toEqual(['heels up', '', 'light', '']);
  keepOnDevice(next);
  leave();
  kept.mockRestore();

  server.answer = answer;
  const { player: last, unmount: end } = await openedWithDraft();
  await waitFor(() => expect(notes()[0]).toBe('squat: heels up'));
  last.getState().emptyDrafts();
  keepOnDevice(last);
  end();
});

it('sends what was kept together with what the open player has changed since', async () => {
  setActiveViewerScope(4);
  const { player, unmount } = await opened();
  onSaved = lost;
  const before = items;
  player.getState().editValues('1', { notes: 'heels up' });
  await save(player);
  unmount();
  [items, onSaved] = [before, () => {}];

  // Opened anew, and the device hasn't told yet what it keeps.
  const next = createPlayer('7');
  next.getState().install(entriesOfDetail({ id: 7, exercises: items }));
  next.getState().editValues('2', { notes: 'wide' });
  openPlayers.add(next);
  const stop = startOutboxAutoFlush();
  await waitFor(() => expect(notes()).toEqual(['squat: heels up', 'row: wide', 'squat: light']), { timeout: 5000 });
  openPlayers.delete(next);
  stop();
});

it('shows the last exercise that is left when the end of the list goes', async () => {
  const { player, comeBack } = await opened();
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
    await new Promise<void>((resolve) => (goOn = resolve));
    return answer(request);
  };
  const { player } = open('plank');
  await waitFor(() => expect(player.getState().entries).toHaveLength(3));
  expect(hasExercise(player.getState())).toBe(false);
  await waitFor(() => {
    goOn();
    expect(hasExercise(player.getState())).toBe(true);
  });
  expect(player.getState().currentEntry()?.exerciseId).toBe('plank');

  server.answer = lost;
  const { player: other } = open('sled');
  await waitFor(() => expect(hasExercise(other.getState())).toBe(true));
  expect(other.getState()).toMatchObject({ answer: 'failed', currentIndex: 0 });
});

it('adds an exercise once, also when the answer to the first try was lost', async () => {
  const { player } = await opened();
  const { key } = player.getState().addDraft();
  player.getState().editValues(key, { reps: '12' });
  player.getState().replaceDraft(key, { id: 'plank', name: 'plank' });
  onSaved = lost;
  expect(await save(player)).toBe(false);
  onSaved = () => {};
  expect(await save(player)).toBe(true);
  expect(items.map(({ exercise }) => exercise?.id)).toEqual(['squat', 'row', 'squat', 'plank']);
  expect(items[3]?.reps).toBe(12);
  expect(player.getState().currentEntry()).toMatchObject({ key, workoutExerciseId: '13', unsaved: undefined });
});

it('adds an exercise once more, also when the app was closed before the server heard of it', async () => {
  const { player, unmount } = await opened();
  const { key } = player.getState().addDraft();
  player.getState().editValues(key, { reps: '12' });
  player.getState().replaceDraft(key, { id: 'row', name: 'row' });
  const answer = server.answer;
  server.answer = lost;
  expect(await save(player)).toBe(false);
  unmount();

  server.answer = answer;
  const { player: next } = await opened();
  await waitFor(() => expect(items.map(({ reps }) => reps)).toEqual([10, 10, 10, 12]));
  await waitFor(() => expect(next.getState().entries.some(({ unsaved }) => unsaved)).toBe(false));
  expect(items.map(({ exercise }) => exercise?.id)).toEqual(['squat', 'row', 'squat', 'row']);
});

it('brings back a draft that the app was closed over, also into an empty workout', async () => {
  items = [];
  const { player, unmount } = open();
  await waitFor(() => expect(player.getState().entries).toHaveLength(1));
  const { key } = player.getState().addDraft();
  player.getState().setDraftTitle(key, 'Sled');
  keepOnDevice(player);
  unmount();

  const { player: next } = open();
  await waitFor(() => expect(next.getState().workoutTitle).toBe('Legs'));
  await waitFor(() => expect(next.getState().entries).toMatchObject([{ key, draftTitle: 'Sled' }]));
  next.getState().emptyDrafts();
  keepOnDevice(next);
  expect(JSON.stringify(await getWorkouts())).not.toContain('Sled');
});

it('leaves alone what was typed while it saved', async () => {
  const { player } = await opened();
  player.getState().editValues('1', { notes: 'a' });
  onSaved = () => player.getState().editValues('1', { notes: 'ab' });
  await save(player);
  expect(shownNotes(player)[0]).toBe('ab');
  onSaved = () => {};
  await save(player);
  expect(notes()[0]).toBe('squat: ab');
});

it("neither sends nor stores anything in the next viewer's name", async () => {
  const { player } = await opened();
  player.getState().editValues('1', { notes: 'mine' });
  resetInMemoryAccountState();
  await save(player);
  expect(notes()[0]).toBe('squat: deep');
  expect(JSON.stringify(await getWorkouts())).not.toContain('mine');
});

it('begins with the exercise that was asked for, and with the one that was added meanwhile', async () => {
  const { player, comeBack } = await opened('squat');
  const { showNext, currentEntry } = player.getState();
  expect(currentEntry()?.key).toBe('1');
  showNext();
  // Something else comes in before it.
  items = [itemOf(4, 'plank', ''), ...items];
  await useStore.getState().loadWorkoutExercises('7', { force: true });
  player.getState().install(entriesOfDetail({ id: 7, exercises: items }));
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
  await waitFor(() => expect(shownNotes(player)).toEqual(['mine', 'theirs', 'theirs']));
});
