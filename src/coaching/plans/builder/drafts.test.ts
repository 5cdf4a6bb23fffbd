import { exerciseResultFrom, planDayFrom } from '../../planRecords';
import { isCardioDay } from '../cardio';
import { dayOf, exerciseOf, newDayDraft, newExerciseDraft, type PlanExerciseDraft } from './drafts';

test.each([
  ['Long Run', '', true],
  ['Running drills', '', true],
  ['Trunk', '', false],
  ['Intervals', '', false],
  ['Intervals', 'Light Cardio first', true],
  ['CARDIO', '', true],
])('a day called “%s” with the notes “%s”: cardio %s', (name, notes, isCardio) => {
  expect(isCardioDay({ name, notes })).toBe(isCardio);
});

const strengthDay = planDayFrom({ id: 1, name: 'Trunk', exercises: [{ id: 1 }] });
const cardioDay = planDayFrom({ id: 2, name: 'Easy Run' });
const typed = (changes: Partial<PlanExerciseDraft>) => ({
  ...newExerciseDraft(exerciseResultFrom({ id: 4, name: 'Rowing', muscleGroup: 'Cardio' })),
  ...changes,
});

test.each([
  [
    { weightKg: '12,5', sets: '', reps: '', restSec: '' },
    { weightKg: 12.5, sets: 1, reps: 1, restSec: 60 },
  ],
  [
    { weightKg: '', restSec: '0' },
    { weightKg: 0, restSec: 0, order: 1 },
  ],
  // Nobody has typed the duration, which such a day doesn't show.
  [{ notes: 'Slowly' }, { notes: 'Slowly' }],
])('%j on a strength day', (changes, sent) => {
  expect(exerciseOf(typed(changes), strengthDay)).toMatchObject(sent);
});

test.each([
  [{ durationMin: '45', paceNote: 'easy' }, '45 min · Pace: easy'],
  [{ distanceKm: '5', notes: 'Flat' }, '30 min · 5 km\nFlat'],
  [{ durationMin: '', notes: 'As you like' }, 'As you like'],
])('%j on a cardio day', (changes, notes) => {
  expect(exerciseOf(typed(changes), cardioDay)).toMatchObject({ notes, sets: 1, reps: 1 });
});

test('a day without a name is called after its number or its kind', () => {
  expect(dayOf({ ...newDayDraft, day: 3 }).name).toBe('Day 3');
  expect(dayOf({ ...newDayDraft, type: 'cardio' }).name).toBe('Cardio Day');
});
