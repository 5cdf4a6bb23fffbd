import { inOrderOf, reorderedPayload } from './order';
import { itemOf } from './testItem';

/** "squat 1" is the exercise squat in the place 1 of the workout; "squat" one that the server doesn't know yet. */
const itemsOf = (list: string) =>
  list.split(', ').map((text) => {
    const [exercise, id] = text.split(' ');
    return itemOf(exercise!, id);
  });

it.each([
  ['turns the order round', 'squat 1, plank 2, row 3', 'row 3, plank 2, squat 1', 'row 3, plank 2, squat 1'],
  ['tells two of the same exercise apart', 'squat 1, squat 2', 'squat 2, squat 1', 'squat 2, squat 1'],
  ['gives one without an id what the others leave', 'squat 1, squat 2', 'squat, squat 1', 'squat 2, squat 1'],
  [
    'keeps those without an id in their order',
    'squat 1, plank 3, squat 2',
    'plank, squat, squat',
    'plank 3, squat 1, squat 2',
  ],
  ['keeps what was added meanwhile', 'squat 1, plank 2, row 3', 'plank 2, squat 1', 'plank 2, squat 1, row 3'],
  ['brings nothing back that was removed meanwhile', 'squat 1', 'plank 2, squat 1', 'squat 1'],
])('%s', (_, known, wanted, result) => {
  expect(inOrderOf(itemsOf(wanted), itemsOf(known))).toEqual(itemsOf(result));
});

it("sends the server's own targets and notes", () => {
  const items = [
    { id: 1, sets: 3, reps: 8, weight_kg: 62.5, rest_sec: 90, notes: 'Deep', exercise: { id: 7 } },
    { id: 2, exercise_id: 7, exercise: null },
  ];
  expect(reorderedPayload([itemOf('7', '2', { reps: 99 }), itemOf('7', '1', { reps: 99 })], items)).toEqual([
    { workout_exercise_id: '2', exercise_id: '7', order: 0, sets: 0, reps: 0, weight_kg: 0, rest_sec: 0, notes: '' },
    {
      workout_exercise_id: '1',
      exercise_id: '7',
      order: 1,
      sets: 3,
      reps: 8,
      weight_kg: 62.5,
      rest_sec: 90,
      notes: 'Deep',
    },
  ]);
});
