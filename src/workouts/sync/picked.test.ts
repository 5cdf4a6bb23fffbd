import { normalizeExercise } from '@/exercises/records';

import { itemsOfDetail } from '../records';
import { pickedItems, replacedPayload, withPicked } from './picked';

const film = { videoUrl: '/media/film.mp4' };
const squat = { id: 7, name: 'Squat', ...film };
const server = [
  { id: 1, exercise: squat },
  { id: 2, sets: 3, reps: 8, weight_kg: 40, rest_sec: 60, notes: 'Slowly', exercise: squat },
  { id: 3, exercise: { id: 8, name: ' My Idea ' } },
  { id: 4, exercise: { id: 9, name: 'Row', preview_gif_url: '/media/row.gif' } },
];
const items = itemsOfDetail({ id: 5, exercises: server });
const picked = pickedItems(
  ['20', '21'],
  [normalizeExercise({ id: 20, name: 'Old name' })],
  [normalizeExercise({ id: 20, name: 'Lunge' })],
);

it.each([
  [
    'its own id, also where another is the same exercise',
    { replaceWorkoutExerciseId: ' 2 ', replaceExerciseId: '7' },
    1,
  ],
  ['its exercise, where its own id is gone', { replaceWorkoutExerciseId: '99', replaceExerciseId: '7' }, 0],
  ['its title, where it has no film', { replaceTitle: 'my idea' }, 2],
  ['nothing, where that title has a film', { replaceTitle: 'Squat' }, -1],
  ['nothing, where that title has a moving picture', { replaceTitle: 'Row' }, -1],
  ['nothing at all', { replaceWorkoutExerciseId: '', replaceExerciseId: null }, -1],
])('finds the placeholder by %s, on the phone and on the server', (_, replace, index) => {
  const ids = items.map(({ id }) => id);
  const replaced = index < 0 ? [...ids, '20', '21'] : ids.toSpliced(index, 1, '20', '21');
  expect(withPicked(items, picked, replace).map(({ id, order }) => [id, order])).toEqual(
    replaced.map((id, order) => [id, order]),
  );
  const sent = replacedPayload(server, ['20', '21'], replace);
  expect(sent?.map((element) => [element.exercise_id, element.order])).toEqual(
    index < 0 ? undefined : replaced.map((id, order) => [id, order]),
  );
});

it('hands the targets of the placeholder to the first exercise in its place', () => {
  const replace = { replaceWorkoutExerciseId: '2' };
  expect(withPicked(items, picked, replace).slice(1, 3)).toEqual([
    { ...picked[0], order: 1, name: 'Lunge', sets: 3, reps: 8, weightKg: 40, restSec: 60 },
    { ...picked[1], order: 2, name: 'Exercise', sets: null },
  ]);
  const none = { sets: 0, reps: 0, weight_kg: 0, rest_sec: 0, notes: '' };
  expect(replacedPayload(server, ['20', '21'], replace)).toEqual([
    { workout_exercise_id: '1', exercise_id: '7', order: 0, ...none },
    { exercise_id: '20', order: 1, sets: 3, reps: 8, weight_kg: 40, rest_sec: 60, notes: 'Slowly' },
    { exercise_id: '21', order: 2, ...none },
    { workout_exercise_id: '3', exercise_id: '8', order: 3, ...none },
    { workout_exercise_id: '4', exercise_id: '9', order: 4, ...none },
  ]);
});
