import { waitFor } from '@testing-library/react';

import { clearViewerCaches } from '@/core/session/viewerCaches';
import { useUnkept } from '@/core/unkept';
import { setActiveViewerScope } from '@/core/session/viewer';
import { storedItems } from '@/native/keyValue/fake';
import { emptyDatabases, forgetDatabases, sqliteFailure } from '@/native/sqlite/fake';
import type { Sqlite } from '@/native/sqlite/types';

import { getWorkouts, keepThroughClosing, saveWorkout } from './localWorkouts';

const squats = { exercise: { id: '4' }, sets: [{ reps: 10 }], note: "it's fine" };

beforeEach(() => {
  sqliteFailure.onStatement = undefined;
  emptyDatabases();
  setActiveViewerScope(1);
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation(() => {});
});
afterAll(forgetDatabases);

it('says when the only copy of something is in memory, until there is room again', async () => {
  jest.useFakeTimers({ advanceTimers: true });
  const subjects = () => useUnkept.getState().subjects;
  await saveWorkout({ id: '1', title: 'Legs', exercises: [] });
  sqliteFailure.onStatement = new Error('database or disk is full');
  await saveWorkout({ id: '1', title: 'Legs', exercises: [] });
  expect(subjects()).toEqual([]);
  await saveWorkout({ id: '1', title: 'Legs', exercises: [squats] }, { isOnlyCopy: true });
  expect(subjects()).toEqual(['workouts']);

  sqliteFailure.onStatement = undefined;
  // What is stored is older.
  await expect(getWorkouts()).resolves.toMatchObject([{ exercises: [squats] }]);
  await jest.advanceTimersByTimeAsync(20_000);
  jest.useRealTimers();
  await waitFor(() => expect(subjects()).toEqual([]));
  await expect(getWorkouts()).resolves.toMatchObject([{ exercises: [squats] }]);
});

it('has only what memory holds while the database does not open, and works once it does', async () => {
  await jest.isolateModulesAsync(async () => {
    const { sqliteFailure: failure } = await import('@/native/sqlite/fake');
    const local = await import('./localWorkouts');
    failure.onOpen = new Error('disk');
    await expect(local.getWorkouts()).resolves.toEqual([]);
    await local.saveWorkout({ id: '1', title: 'In memory', exercises: [] });
    await expect(local.getWorkouts()).resolves.toMatchObject([{ title: 'In memory' }]);
    failure.onOpen = undefined;
    await local.saveWorkout({ id: '1', title: 'Legs', exercises: [] });
    await expect(local.getWorkouts()).resolves.toMatchObject([{ title: 'Legs' }]);
  });
});

it('keeps a workout as it was last saved, and none without a title', async () => {
  await saveWorkout({ id: '1', title: 'Legs', exercises: [] });
  await saveWorkout({ id: '1', title: 'Leg Day', exercises: [squats] });
  await saveWorkout({ id: '2', title: undefined as unknown as string, exercises: [] });
  await expect(getWorkouts()).resolves.toEqual([{ id: '1', title: 'Leg Day', exercises: [squats] }]);
});

it('shows everybody their own workouts, also those from before somebody else was signed in', async () => {
  const saving = saveWorkout({ id: '1', title: 'Mine', exercises: [squats] });
  clearViewerCaches();
  setActiveViewerScope(2);
  await Promise.all([saving, saveWorkout({ id: '1', title: 'Theirs', exercises: [] })]);
  await expect(getWorkouts()).resolves.toMatchObject([{ title: 'Theirs' }]);
  clearViewerCaches();
  setActiveViewerScope(1);
  await expect(getWorkouts()).resolves.toMatchObject([{ title: 'Mine', exercises: [squats] }]);
});

interface Device {
  storedItems: Map<string, string>;
  sqlite: Sqlite;
}

/** What the next start of the app finds on a device that `prepare` has left as it is. */
async function findAgain(prepare: (device: Device) => unknown): Promise<unknown> {
  let found: unknown;
  await jest.isolateModulesAsync(async () => {
    const { sqlite } = await import('@/native/sqlite/fake');
    await prepare({ storedItems: (await import('@/native/keyValue/fake')).storedItems, sqlite });
    (await import('@/core/session/viewer')).setActiveViewerScope(1);
    found = await (await import('./localWorkouts')).getWorkouts();
  });
  return found;
}

it('keeps what the database was still writing when the page went', async () => {
  const stop = keepThroughClosing();
  const visibility = jest.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  const saving = saveWorkout({ id: '7', title: 'Legs', exercises: [squats] });
  document.dispatchEvent(new Event('visibilitychange'));
  const left = [...storedItems];
  visibility.mockRestore();
  stop();

  expect(await findAgain((device) => left.forEach(([key, text]) => device.storedItems.set(key, text)))).toEqual([
    { id: '7', title: 'Legs', exercises: [squats] },
  ]);
  // Where the page stayed, nothing old may come back later.
  await saving;
  expect(JSON.stringify([...storedItems])).not.toContain('Legs');
});

/** A page of the app on a device so slow that it answers nothing before the page goes. Gives what is left there. */
async function leaveAtOnce(found: [string, string][], id: string, exercises: unknown[], isLaidOver = false) {
  let left: [string, string][] = [];
  await jest.isolateModulesAsync(async () => {
    const { keyValue, storedItems: items } = await import('@/native/keyValue/fake');
    found.forEach(([key, text]) => items.set(key, text));
    jest.spyOn(keyValue, 'listNames').mockReturnValue(new Promise(() => {}));
    (await import('@/core/session/viewer')).setActiveViewerScope(1);
    const local = await import('./localWorkouts');
    const stop = local.keepThroughClosing();
    void local.saveWorkout({ id, title: 'Legs', exercises }, { isLaidOver });
    const visibility = jest.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
    document.dispatchEvent(new Event('visibilitychange'));
    left = [...items];
    visibility.mockRestore();
    stop();
  });
  return left;
}

it('keeps what two pages had no time to write, also of the same workout', async () => {
  const former = JSON.stringify([{ viewer: 'user:1', id: '6', title: 'Arms', exercises: '["former"]' }]);
  let left: [string, string][] = [['@trenix/unwritten-workouts/v1', former]];
  left = await leaveAtOnce(left, '7', ['first']);
  left = await leaveAtOnce(left, '8', ['other']);
  left = await leaveAtOnce(left, '7', ['second'], true);
  const found = await findAgain(async ({ storedItems: items }) => {
    left.forEach(([key, text]) => items.set(key, text));
    (await import('./localWorkouts')).tellHowToLayOver((kept, changed) => [...kept, ...changed]);
  });
  expect(found).toEqual([
    { id: '6', title: 'Arms', exercises: ['former'] },
    { id: '7', title: 'Legs', exercises: ['first', 'second'] },
    { id: '8', title: 'Legs', exercises: ['other'] },
  ]);
});
