import {
  itemsOfDetail,
  normalizeWorkout,
  normalizeWorkoutExerciseItem,
  sortedItems,
  withDetail,
  workoutExercisePayload,
} from './records';

describe('an exercise of a workout', () => {
  it('is read from either key style, with nothing set where the server sends 0', () => {
    const item = {
      id: 12,
      exercise_id: 7,
      sets: 0,
      reps: 8,
      weight_kg: '0',
      rest_sec: 90,
      template_sets: [
        { set_number: 2, reps: -1, weight_kg: 'x' },
        { set_number: 0, reps: 5 },
        { set_number: 1, reps: 8, weight_kg: 40 },
      ],
      exercise: { id: 7, name: 'Squat', created_by_profile: { username: 'ben' }, is_snapshot: true },
    };
    expect(normalizeWorkoutExerciseItem(item, 3)).toMatchObject({
      id: '7',
      workoutExerciseId: '12',
      name: 'Squat',
      sets: null,
      reps: 8,
      weightKg: null,
      restSec: 90,
      templateSets: [
        { setNumber: 1, reps: 8, weightKg: 40 },
        { setNumber: 2, reps: 0, weightKg: 0 },
      ],
      ownerUsername: 'ben',
      isOwner: false,
      isSnapshot: true,
      order: 3,
    });
  });

  it.each([
    ['its exercise', { id: 1, exercise_id: 2, exercise: { id: 3 } }, '3', 3],
    ['the item, where the exercise is gone', { id: 1, exercise_id: 2, exercise: null }, '2', 2],
    ['its place in the workout, where nothing says it', { id: 1, exercise: { removed: true } }, 'removed:1', undefined],
    ['itself, where it stands alone', { id: 1, name: 'Squat' }, '1', 1],
  ])('takes the id of %s', (_, item, id, sent) => {
    expect(normalizeWorkoutExerciseItem(item).id).toBe(id);
    const payload = workoutExercisePayload(item as never, 0);
    expect(payload).toMatchObject({ workout_exercise_id: '1', exercise_id: sent?.toString() });
  });
});

it('sorts by the order that items have, or else where they stand', () => {
  const [a, b, c] = ['a', 'b', 'c'].map((id) => normalizeWorkoutExerciseItem({ exercise: { id } }));
  const sorted = sortedItems([
    { ...a!, order: 5 },
    { ...b!, order: NaN },
    { ...c!, order: 1 },
  ]);
  expect(sorted.map(({ id, order }) => [id, order])).toEqual([
    ['b', 0],
    ['c', 1],
    ['a', 2],
  ]);
});

describe('a workout', () => {
  it.each([
    [{ is_owner: false, mentioned_usernames: ['ana'], exercise_count: 3 }, false, ['ana'], 3],
    [{ isOwner: true, is_owner: false, mentionedUsernames: [], exerciseCount: 0 }, true, [], 0],
    [{}, true, [], 0],
  ])('%j', (answer, isOwner, mentionedUsernames, exerciseCount) => {
    expect(normalizeWorkout({ id: 4, ...answer })).toMatchObject({
      id: '4',
      title: '',
      isOwner,
      mentionedUsernames,
      exerciseCount,
    });
  });

  it('takes from its own answer what that says', () => {
    const workout = normalizeWorkout({ id: 4, title: 'Legs', ownerUsername: 'ben', isOwner: false, exerciseCount: 9 });
    const detail = { id: 4, title: 'Push', mentioned_usernames: ['ana'], exercises: [{ id: 1, exercise_id: 2 }] };
    expect(withDetail(workout, detail)).toEqual({
      ...workout,
      title: 'Push',
      exerciseCount: 1,
      mentionedUsernames: ['ana'],
    });
    expect(itemsOfDetail({ id: 4 })).toEqual([]);
  });
});
