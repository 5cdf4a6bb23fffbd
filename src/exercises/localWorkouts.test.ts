/*
 * Checks the workouts kept on the device against a fake database: failures to open it or to store
 * a row, overwriting, and the separation of viewers. Errors are logged and not thrown by the code
 * under test, so the tests judge by what `getWorkouts` gives back.
 */
import { clearViewerCaches } from '@/core/session/viewerCaches';
import { setActiveViewerScope } from '@/core/session/viewer';
import { emptyDatabases, forgetDatabases, sqliteFailure } from '@/native/sqlite/fake';

import { getWorkouts, saveWorkout } from './localWorkouts';

/**
 * The apostrophe would end a text in SQL if the value were written into the statement instead of
 * bound.
 */
const squats = { exercise: { id: '4' }, sets: [{ reps: 10 }], note: "it's fine" };

beforeEach(() => {
  sqliteFailure.onStatement = undefined;
  emptyDatabases();
  setActiveViewerScope(1);
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation(() => {});
});
afterAll(forgetDatabases);

it('has none while the database does not open, and works once it does', async () => {
  // A fresh set of modules has no open database yet. The fake has to be imported from the same
  // set, or the failure would be set on another instance.
  await jest.isolateModulesAsync(async () => {
    const { sqliteFailure: failure } = await import('@/native/sqlite/fake');
    const local = await import('./localWorkouts');
    failure.onOpen = new Error('disk');
    await local.saveWorkout({ id: '1', title: 'Legs', exercises: [] });
    await expect(local.getWorkouts()).resolves.toEqual([]);
    failure.onOpen = undefined;
    await local.saveWorkout({ id: '1', title: 'Legs', exercises: [] });
    await expect(local.getWorkouts()).resolves.toMatchObject([{ title: 'Legs' }]);
  });
});

it('keeps a workout as it was last saved, and none without a title', async () => {
  await saveWorkout({ id: '1', title: 'Legs', exercises: [] });
  await saveWorkout({ id: '1', title: 'Leg Day', exercises: [squats] });
  // The title column is NOT NULL. The refusal is only logged, so this call resolves nevertheless.
  await saveWorkout({ id: '2', title: undefined as unknown as string, exercises: [] });
  await expect(getWorkouts()).resolves.toEqual([{ id: '1', title: 'Leg Day', exercises: [squats] }]);
});

it('shows everybody their own workouts, also those from before somebody else was signed in', async () => {
  // Not awaited on purpose of the check: the viewer is read before the first pause in
  // `saveWorkout`, so the row belongs to viewer 1 even if it is written after the switch. Both use
  // id 1, which is unique only per viewer.
  const saving = saveWorkout({ id: '1', title: 'Mine', exercises: [squats] });
  clearViewerCaches();
  setActiveViewerScope(2);
  await Promise.all([saving, saveWorkout({ id: '1', title: 'Theirs', exercises: [] })]);
  await expect(getWorkouts()).resolves.toMatchObject([{ title: 'Theirs' }]);
  clearViewerCaches();
  setActiveViewerScope(1);
  await expect(getWorkouts()).resolves.toMatchObject([{ title: 'Mine', exercises: [squats] }]);
});
