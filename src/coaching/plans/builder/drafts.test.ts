/*
 * Checks how typed drafts become the days and exercises that are sent. Most cases go through
 * exerciseOf, which asks the exercise and its day whether sets or a duration count. The days are
 * built with planDayFrom, so the rules see them in the shape of a record.
 */
import { exerciseResultFrom, planDayFrom } from '../../planRecords';
import { isCardio } from '../cardio';
import { dayOf, exerciseOf, newDayDraft, newExerciseDraft, type PlanExerciseDraft } from './drafts';

test.each([
  ['Cardio', true],
  ['cardio / legs', true],
  ['Legs', false],
  ['Legs. Some easy cardio first.', false],
])('an exercise for “%s” is an activity: %s', (muscleGroup, isActivity) => {
  // The word counts only within what muscleGroupIn finds: in the last case it stands in a later
  // sentence and makes no activity.
  expect(isCardio({ muscleGroup })).toBe(isActivity);
});

/**
 * Mentions a run in its name and cardio in its notes, yet is a day of lifting: the notes don't
 * begin with the marker. Its one exercise makes the next order 1.
 */
const day = planDayFrom({ id: 1, name: 'Legs after your run', notes: 'Easy cardio first', exercises: [{ id: 1 }] });
const typed = (muscleGroup: string, changes: Partial<PlanExerciseDraft>) => ({
  ...newExerciseDraft(exerciseResultFrom({ id: 4, name: 'Rowing', muscleGroup })),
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
  // Nobody has typed the duration, which such an exercise doesn't show.
  [{ notes: 'Slowly' }, { notes: 'Slowly' }],
])('%j for an exercise, whatever its day is called', (changes, sent) => {
  expect(exerciseOf(typed('Back', changes), day)).toMatchObject(sent);
});

test.each([
  [{ durationMin: '45', paceNote: 'easy' }, '45 min · Pace: easy'],
  [{ distanceKm: '5', notes: 'Flat' }, '30 min · 5 km\nFlat'],
  [{ durationMin: '', notes: 'As you like' }, 'As you like'],
])('%j for an activity', (changes, notes) => {
  // With the duration emptied and no distance, no line of targets is left, and the notes start
  // without a line break.
  expect(exerciseOf(typed('Cardio', changes), day)).toMatchObject({ notes, sets: 1, reps: 1 });
});

test('what is added to a day of runs has a duration, whatever it is and however the day is called', () => {
  // The name says nothing of cardio; the marker that dayOf puts before the notes is what makes it
  // a day of runs.
  const intervals = dayOf({ ...newDayDraft, type: 'cardio', name: 'Intervals', notes: '4 × 800 m' });
  const added = exerciseOf(typed('Full body', { distanceKm: '5' }), planDayFrom({ id: 2, ...intervals }));
  expect(added).toMatchObject({ notes: '30 min · 5 km', sets: 1, reps: 1 });
});

test('a day without a name is called after its number or its kind', () => {
  expect(dayOf({ ...newDayDraft, day: 3 }).name).toBe('Day 3');
  expect(dayOf({ ...newDayDraft, type: 'cardio' }).name).toBe('Cardio Day');
});
