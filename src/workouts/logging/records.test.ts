import { normalizeSession, synthesizeSession } from './records';

const set = { workoutExerciseId: '7', setNumber: 1, reps: 8, weightKg: 62.5, isCompleted: true, completedAt: 'T' };

test('a session is read from either key style, and camelCase goes first unless it holds nothing', () => {
  const answer = {
    session_id: 5,
    workoutId: null,
    workout_id: 12,
    date: '2026-03-05',
    effective_sets: [
      {
        id: 0,
        workout_exercise_id: 7,
        set_number: '1',
        reps: 8,
        weight_kg: '62.5',
        is_completed: 1,
        completed_at: 'T',
      },
    ],
    sets: [{}, {}],
    exercise_summaries: { other: { workout_exercise_id: 7, set_count: 3, commonReps: null, common_reps: 0 } },
    last_performance_by_workout_exercise_id: { 7: { reps: 10, weight_kg: 60 } },
  };
  const session = normalizeSession(answer);
  expect(session).toMatchObject({ sessionId: '5', workoutId: '12', date: '2026-03-05', sets: [set] });
  expect(session.sets[0]!.id).toBeUndefined();
  expect(session.exerciseSummaries).toMatchObject({
    7: { workoutExerciseId: '7', setCount: 3, totalReps: 0, commonReps: 0, commonWeightKg: null },
  });
  expect(session.lastPerformanceByWorkoutExerciseId).toEqual({ 7: { reps: 10, weightKg: 60, completedAt: null } });
  expect(normalizeSession({ sets: 'none' })).toMatchObject({ sessionId: '', sets: [], exerciseSummaries: {} });
});

test('without the server a session is what the workout plans', () => {
  const exercises = [
    { id: 7, sets: 3, reps: 10, weight_kg: 20, rest_sec: 90 },
    { id: 8, sets: 0, reps: 5, weight_kg: 10, rest_sec: 60 },
  ];
  const session = synthesizeSession('12', '2026-03-05', { id: 12, exercises })!;
  expect(session.sessionId).toBe('local:12:2026-03-05');
  expect(session.sets.map(({ setNumber, reps, weightKg }) => [setNumber, reps, weightKg])).toEqual([
    [1, 10, 20],
    [2, 10, 20],
    [3, 10, 20],
  ]);
  expect(session.exerciseSummaries).toMatchObject({
    7: { setCount: 3, totalReps: 30, totalVolumeKg: 600, totalRestSec: 180, commonReps: 10, commonWeightKg: 20 },
    8: { setCount: 0, totalReps: 0, totalRestSec: 0 },
  });
  expect(synthesizeSession('12', '2026-03-05', { id: 12, exercises: [] })).toBeNull();
});
