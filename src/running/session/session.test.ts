/*
 * Checks the texts of a step and the status and offers of a session, each from a table of cases.
 * The functions are pure apart from the date of today.
 */
import { addDaysIso, localToday } from '@/core/localDate';

import type { RunPlanDay, RunStep } from '../plan';
import { sessionOffers, sessionStatus } from './sessionRules';
import { recoveryBetween, stepAmount } from './stepTexts';

// Repetitions multiply a distance, 6 × 800 m being 4.8 km, but not a duration. Distance goes
// before duration where a step has both, and rest without repetitions gives no recovery.
it.each<[Partial<RunStep>, string, string | null]>([
  [{ reps: 6, distanceM: 800, restS: 90 }, '4.8 km total', '1:30 min jog recovery between reps'],
  [{ reps: 8, durationS: 45, restS: 90 }, '8 × 0:45 min', '1:30 min walk recovery between reps'],
  [{ reps: 4, durationS: 60, restS: 45 }, '4 × 1 min', '45s walk recovery between reps'],
  [{ distanceM: 5000, durationS: 1800 }, '5.0 km', null],
  [{ distanceM: 800, restS: 60 }, '800 m', null],
  [{ durationS: 600 }, '10 min', null],
  [{ reps: 3 }, '', null],
])('a step of %j', (step, amount, recovery) => {
  expect([stepAmount(step as RunStep), recoveryBetween(step as RunStep)]).toEqual([amount, recovery]);
});

/**
 * Counted from the real today because sessionRules compares with it; fixed dates would soon all be
 * past.
 */
const [yesterday, today, tomorrow] = [-1, 0, 1].map((days) => addDaysIso(localToday(), days));

// The last column names the offers in the order start, log, swap.
it.each<[string, Partial<RunPlanDay>, string, string]>([
  ['today', { day: today }, 'Today', 'start log swap'],
  ['today, easy', { day: today, runType: 'easy' }, 'Today', 'start log'],
  ['today, made easy', { day: today, runType: 'easy', swapped: true }, 'Today', 'start log swap'],
  ['today, cut short', { day: today, partial: true }, 'Partially done', 'start log swap'],
  ['done', { day: today, completed: true, partial: true }, 'Completed', ''],
  ['missed', { day: yesterday, skipped: true }, 'Missed', 'log'],
  ['past and undecided', { day: yesterday }, 'Upcoming', 'log swap'],
  ['to come', { day: tomorrow }, 'Upcoming', 'log swap'],
  ['to come, easy', { day: tomorrow, runType: 'easy' }, 'Upcoming', 'log'],
])('a session %s', (_, fields, status, offers) => {
  // An interval session unless the row says otherwise: the row's fields are spread last and win.
  const session = { runType: 'interval', ...fields } as RunPlanDay;
  expect(sessionStatus(session).text).toBe(status);
  const { canStart, canLog, canSwap } = sessionOffers(session);
  // Flags that a row leaves out are undefined, so an offer may be undefined instead of false; the
  // filter drops both.
  expect([canStart && 'start', canLog && 'log', canSwap && 'swap'].filter(Boolean).join(' ')).toBe(offers);
});
