import { clearViewerCaches } from '@/core/session/viewerCaches';
import { forgetDatabases, sqliteFailure } from '@/native/sqlite/fake';

import { getWorkouts, saveWorkout } from './localWorkouts';

const squats = { exercise: { id: '4' }, sets: [{ reps: 10 }], note: "it's fine" };

beforeEach(() => {
  sqliteFailure.onOpen = undefined;
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation(() => {});
});
afterAll(forgetDatabases);

it('has nothing while the database does not open, and works once it does', async () => {
  sqliteFailure.onOpen = new Error('disk');
  await saveWorkout({ id: '1', title: 'Lost', exercises: [] });
  await expect(getWorkouts()).resolves.toEqual([]);
  sqliteFailure.onOpen = undefined;
  await saveWorkout({ id: '1', title: 'Legs', exercises: [] });
  await expect(getWorkouts()).resolves.toHaveLength(1);
});

it('keeps a workout as it was last saved, and none without a title', async () => {
  await saveWorkout({ id: '1', title: 'Legs', exercises: [] });
  await saveWorkout({ id: '1', title: 'Leg Day', exercises: [squats] });
  await saveWorkout({ id: '2', title: undefined as unknown as string, exercises: [] });
  await expect(getWorkouts()).resolves.toEqual([{ id: '1', title: 'Leg Day', exercises: [squats] }]);
});

it('shows nobody the workouts of the viewer before them', async () => {
  const saving = saveWorkout({ id: '1', title: 'Mine', exercises: [squats] });
  clearViewerCaches();
  const next = saveWorkout({ id: '2', title: 'Theirs', exercises: [] });
  await Promise.all([saving, next]);
  await expect(getWorkouts()).resolves.toMatchObject([{ id: '2', title: 'Theirs' }]);
});
