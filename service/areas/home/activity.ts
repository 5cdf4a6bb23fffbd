/*
 * Works out a person's activity streak and the heatmap of their last 14 days. For the streak, meal
 * days, trained workouts, runs, weigh-ins and freezes become one list of dates, which
 * `stretchesOf` groups and `streakOn` measures against today. A freeze joins two stretches just by
 * adding its date to that list.
 */
import { addDays } from '../../clock';
import type { Data } from '../../data';
import { mealDaysOf, mealsOf } from '../nutrition/meals';
import { weighIns, weighInsOf } from '../nutrition/records';
import { isRunning } from '../running/bests';
import { runs, runsOf } from '../running/records';
import { defineTable, once } from '../../table';
import { isTrained, workoutSessions, type WorkoutSession } from '../workouts/sessions';
import { FREEZES_A_MONTH, streakOn, stretchesOf } from './streak';

/** A missed day that somebody made good. */
interface Freeze {
  id: string;
  personId: number;
  date: string;
  /** The day on which it was spent. Every month brings new ones. */
  spentOn: string;
}

export const freezes = defineTable<Freeze>('streakFreezes', String);

export const freezesOf = (data: Data, personId: number): readonly Readonly<Freeze>[] =>
  data.table(freezes).having('personId', personId);

/** Oldest first. */
export const trainedWorkouts = (data: Data, personId: number) =>
  data.table(workoutSessions).between('personId', personId, 'date').filter(isTrained);

interface Dated {
  date: string;
}
/**
 * Today isn't among the arguments: the stretches hold for any day, and `streakOn` applies the day
 * afterwards.
 */
const activeStretches = once(
  (mealDays: readonly string[], sessions: readonly Readonly<WorkoutSession>[], ...others: (readonly Dated[])[]) =>
    stretchesOf([...mealDays, ...[sessions.filter(isTrained), ...others].flat().map(({ date }) => date)]),
);

/** Whatever somebody trained or wrote down carries their streak on: a rest day with a look at the scale, too. */
export function activityStreak(data: Data, personId: number, today: string) {
  const spent = freezesOf(data, personId);
  const stretches = activeStretches(
    mealDaysOf(data, personId),
    data.table(workoutSessions).having('personId', personId),
    data.table(runs).having('personId', personId),
    data.table(weighIns).having('personId', personId),
    spent,
  );
  // Compares year and month of the day of spending, not of the day repaired: a freeze spent on 1
  // April for 31 March counts against April. With one of two spent, one remains.
  const spentNow = spent.filter(({ spentOn }) => spentOn.slice(0, 7) === today.slice(0, 7)).length;
  return { ...streakOn(today, stretches), freezesRemaining: Math.max(0, FREEZES_A_MONTH - spentNow) };
}

const HEATMAP_DAYS = 14;

export function heatmap(data: Data, personId: number, today: string) {
  // Today is one of the 14 days, hence the 1: for 2027-03-14 the first is 2027-03-01.
  const since = addDays(today, 1 - HEATMAP_DAYS);
  // The heatmap marks only what passes `isRunning`, while for the streak every entry among the
  // runs counts.
  const ran = new Set(
    runsOf(data, personId, since)
      .filter(isRunning)
      .map(({ date }) => date),
  );
  const ate = new Set(mealsOf(data, personId, since).map(({ date }) => date));
  const weighed = new Set(weighInsOf(data, personId, since).map(({ date }) => date));
  return Array.from({ length: HEATMAP_DAYS }, (_, index) => {
    const date = addDays(since, index);
    return { date, ran: ran.has(date), loggedFood: ate.has(date), weighedIn: weighed.has(date) };
  });
}
