/*
 * Checks what the panel is told to show: which source each value comes from, whether it can be
 * edited, where the steps end, and how much room the panel takes. The value cases run through
 * shownValues and controlsModel together, as the panel itself does.
 */
import { normalizeSession } from '../../logging/records';
import { controlsBottomPadding, controlsModel, workoutPlayerControlsHeight, type ControlsSubject } from './model';
import { shownValues } from './shownValues';

const planned = { sets: '3', reps: '10', weightKg: '20', restSec: '75' };
/**
 * Two sets belong to exercise 7: reps average (12 + 11) / 2 = 11.5, and weight (20 + 22.5) / 2 =
 * 21.25, written as 21.3. The set of exercise 8 must stay out of both. The set count and the rest
 * come from the summary instead.
 */
const session = normalizeSession({
  effectiveSets: [
    { workoutExerciseId: 7, reps: 12, weightKg: 20 },
    { workoutExerciseId: 7, reps: 11, weightKg: 22.5, isCompleted: true },
    { workoutExerciseId: 8, reps: 1, weightKg: 1 },
  ],
  exerciseSummaries: { 7: { setCount: 2, restSec: 40 } },
});

/**
 * Null stands for no session, because undefined would bring back the default one. The usual rest
 * is 60 except in readOnly mode, where null lets the planned 75 through.
 */
const modelOf = (about: Partial<ControlsSubject>, held: typeof session | null = session) => {
  const subject = { key: '7', mode: 'session', isCollapsed: false, index: 0, count: 3, ...planned, ...about } as const;
  return controlsModel(subject, shownValues(subject, held ?? undefined, subject.mode === 'readOnly' ? null : 60));
};

test.each([
  ["today's session", { workoutExerciseId: '7' }, session, ['2', '11.5', '21.3', '40'], true],
  ['the plan and the usual rest without one', { workoutExerciseId: '7' }, null, ['3', '10', '20', '60'], true],
  ['the plan of an exercise that is still being saved', {}, session, ['3', '10', '20', '60'], false],
  [
    "the plan of somebody else's workout",
    { mode: 'readOnly', workoutExerciseId: '9' } as const,
    null,
    ['3', '10', '20', '75'],
    false,
  ],
  [
    'what is typed into a draft',
    { mode: 'draft', reps: '-', weightKg: '2,' } as const,
    session,
    ['3', '', '2,', '75'],
    true,
  ],
])('the panel shows %s', (_, about, held, values, editable) => {
  const { metrics } = modelOf(about, held);
  expect(metrics.map(({ value }) => value)).toEqual(values);
  expect(metrics.every((metric) => metric.editable === editable)).toBe(true);
});

// The index counts from 0 and the shown position from 1, so index 2 of 3 is shown as 3 and ends
// with 'done'.
test.each([
  [0, 1, { currentIndex: 1, totalCount: 1, canGoPrevious: false, nextAction: 'done' }],
  [1, 3, { currentIndex: 2, totalCount: 3, canGoPrevious: true, nextAction: 'next' }],
  [2, 3, { currentIndex: 3, totalCount: 3, canGoPrevious: true, nextAction: 'done' }],
])('the exercise at %i of %i', (index, count, steps) => expect(modelOf({ index, count })).toMatchObject(steps));

// With an inset of 34, the open panel keeps 12 + 34 = 46 free and is 218 + 34 = 252 high. A
// keyboard replaces the inset by 64, or by nothing when the panel is collapsed.
test.each([
  [false, false, 46, 252],
  [false, true, 76, 282],
  [true, true, 12, 100],
])('collapsed %p and with a keyboard %p it keeps %i free and is %i high', (collapsed, keyboard, padding, height) => {
  expect(controlsBottomPadding(collapsed, keyboard, 34)).toBe(padding);
  expect(workoutPlayerControlsHeight(collapsed, padding)).toBe(height);
});
