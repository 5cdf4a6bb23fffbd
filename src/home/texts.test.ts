/*
 * Pins down the short texts on Home word for word: why a training week has its load, where the
 * fitness is heading, and what is said about a streak. The plans are built by the same normalizer
 * that reads the server's payload, so its defaults are part of what is tested.
 */
import { normalizePlanPayload } from '@/running/plan';

import { fitnessTail, reasonText } from './panels/reviewTexts';
import { blurb, type StreakUnit } from './streak/blurb';

/**
 * Each case names only the fields that it is about. The week is taken out of the normalized plan
 * and what remains, the goal included, is returned beside it.
 */
function plan(review: object, week: object = {}, goal: object = { raceLabel: 'City 10K' }) {
  const { planWeek, ...rest } = normalizePlanPayload({ goal, week: { ...week, weeklyReview: review } });
  return { ...rest, week: planWeek!, review: planWeek!.weeklyReview! };
}

// The change is rounded to whole percent: 7.6 reads +8% and -4.4 reads -4%. Without a change the
// percentage is left out, and a taper without weeksToRace reads as 1 week.
test.each([
  [{ reasonDelta: 7.6 }, {}, 'growing steadily (+8%)'],
  [{ reasonDelta: 0.2 }, {}, 'holding steady'],
  [{ reasonDelta: 24.7 }, {}, 'back up to your usual load (+25%)'],
  [{ reasonDelta: -4.4 }, {}, 'settling back to a sustainable load (-4%)'],
  [{}, {}, 'growing steadily'],
  [{ reason: 'taper' }, {}, '1 week to race — sharpening, not building'],
  [{ reason: 'taper' }, { weeksToRace: 3 }, '3 weeks to race — sharpening, not building'],
  [{ reason: 'beginner_progress' }, { beginnerWeek: 2 }, 'week 2 of 9 — time on feet is what counts'],
  [{ reason: 'new' }, {}, ''],
])('says why the week is as it is: %j %j', (given, plannedWeek, text) => {
  const { review, week } = plan(given, plannedWeek);
  expect(reasonText(review, week)).toBe(text);
});

// A trend that is not known and a race 0 weeks away add nothing, and a fitness goal names no race
// even 6 weeks ahead.
test.each([
  [{ anchorTrend: 'decaying' }, { weeksToRace: 1 }, {}, ', slipping · City 10K in 1 week'],
  [{ anchorTrend: 'odd' }, { weeksToRace: 0 }, {}, ''],
  [{}, { weeksToRace: 6 }, { goalType: 'fitness' }, ''],
])('says where the fitness is going: %j %j %j', (given, plannedWeek, aim, text) => {
  const { review, week, goal } = plan(given, plannedWeek, { raceLabel: 'City 10K', ...aim });
  expect(fitnessTail(review, week, goal)).toBe(text);
});

// The 7 weeks show that the line about a full week is for days only.
test.each<[number, StreakUnit, string]>([
  [1, 'day', 'Day one. Every streak starts here.'],
  [2, 'day', 'This is how habits are built.'],
  [14, 'day', '2 weeks strong — keep rolling.'],
  [30, 'day', "30 days. That's a real habit now."],
  [105, 'day', '105 days — legendary consistency.'],
  [7, 'week', 'This is how habits are built.'],
  [26, 'week', "26 weeks. That's a real habit now."],
])('a streak of %d %ss', (count, unit, text) => expect(blurb(count, unit)).toBe(text));
