/*
 * Renders the lifting list with fixed progress and checks two things: who is offered a button to
 * log a workout when nothing is logged, and how a record reads for weighted, timed and bodyweight
 * exercises.
 */
import { render, screen } from '@testing-library/react';

import { exerciseSummaryFrom } from '../../progressRecords';
import { LiftingSegment } from './LiftingSegment';

test.each<[string, number | undefined, number]>([
  ['whoever has lifted nothing yet is offered to log a workout', undefined, 1],
  ["their coach isn't: a workout of the coach wouldn't show here", 7, 0],
])('%s', (_, clientId, count) => {
  render(<LiftingSegment progress={{ exercises: [] }} clientId={clientId} onRetry={() => {}} onOpen={() => {}} />);
  expect(screen.getByText('No data yet')).toBeTruthy();
  expect(screen.queryAllByRole('button', { name: 'Log a workout' })).toHaveLength(count);
});

// The texts run together, as in "80 kg~100 kg 1RM", because textContent joins neighbouring
// elements without a blank.
test.each([
  ['a squat', { prWeightKg: 80, pr1rm: 100, prReps: 8 }, '80 kg~100 kg 1RM'],
  ['a plank with a plate', { prWeightKg: 20, pr1rm: 60, prReps: 60, isTimed: true }, '60 secup to 20 kg'],
  ['pull-ups', { prReps: 12 }, '12 repsbodyweight'],
])('the record of %s', (_, known, record) => {
  // Passing through the real reader fills the fields a case leaves out, so the pull-ups have no
  // weight and read "bodyweight".
  const exercises = [exerciseSummaryFrom({ exerciseId: 5, lastSessionDate: '2027-01-01', ...known })];
  render(<LiftingSegment progress={{ exercises }} clientId={undefined} onRetry={() => {}} onOpen={() => {}} />);
  expect(screen.getByRole('button', { name: /log/ }).textContent).toContain(record);
});
