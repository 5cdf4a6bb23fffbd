/*
 * Builds the Home screen for one person and one day, with one function for each block. Each
 * gathers its rows, hands the reckoning to the area that owns it, and shapes the result for the
 * app. Weight, nutrition, running and lifting come back undefined when there is nothing to show,
 * and JSON then leaves out their keys. The streak, the heatmap and the readiness are there in any
 * case.
 */
import { addDays, daysBetween, mondayOf } from '../../clock';
import type { Data } from '../../data';
import { exerciseLogs } from '../coaching/progress';
import { outlookFor } from '../nutrition/coach';
import { targetOn } from '../nutrition/days';
import { goalOf } from '../nutrition/goals';
import { mealDaysOf, mealsOf } from '../nutrition/meals';
import { sumOf } from '../nutrition/nutrients';
import { weighInsOf, type WeighIn } from '../nutrition/records';
import { weightTrend } from '../nutrition/trend';
import type { Person } from '../people/records';
import { goalOf as runningGoalOf, labelOf, planOf } from '../running/goals';
import { currentWeek } from '../running/plan/week';
import { runsOf } from '../running/records';
import { summarize } from '../running/summary';
import { once } from '../../table';
import { isTrained, workoutSessions, type WorkoutSession } from '../workouts/sessions';
import { bodyOf } from '../wellness/body';
import { latestReadiness } from '../wellness/readiness';
import { activityStreak, heatmap } from './activity';
import { streakOn, stretchesOf } from './streak';

const SPARKLINE_DAYS = 30;

/** Without the calorie coach there is no plan to keep to, and who wants to stay as they are isn't on their way. */
function goalWeight(data: Data, personId: number, weights: readonly Readonly<WeighIn>[], today: string) {
  const goal = goalOf(data, personId);
  // A rate of 0 means staying at the same weight and ends here like a missing one.
  if (!goal.coachingEnabled || !goal.rateKgPerWeek) return { targetWeightKg: null, etaDate: null, onPace: null };
  const { onPace, projectedDate: etaDate, standing } = outlookFor(data, personId, today);
  // A goal without a start weight begins at the first weigh-in. The `!` relies on the caller:
  // `weightBlock` gets here only after it found a trend.
  const startWeightKg = goal.startWeightKg ?? weights[0]!.weightKg;
  return { startWeightKg, targetWeightKg: goal.targetWeightKg, etaDate, onPace, standing };
}

function weightBlock(data: Data, personId: number, today: string) {
  const weights = weighInsOf(data, personId, '', today);
  const trend = weightTrend(weights, today);
  if (!trend) return undefined;
  // The entries are fetched again for the sparkline, from 29 days ago up to today, which makes 30
  // days; the trend and the goal work with `weights`.
  return {
    ...trend,
    entries: weighInsOf(data, personId, addDays(today, 1 - SPARKLINE_DAYS), today).map(({ weightKg }) => ({
      weightKg,
    })),
    ...goalWeight(data, personId, weights, today),
  };
}

/**
 * Only meals count here. Neither a weigh-in nor a freeze carries the eating streak on, unlike the
 * activity streak.
 */
const eatingStretches = once((days: readonly string[]) => stretchesOf(days));

function nutritionBlock(data: Data, person: Person, today: string) {
  const goal = goalOf(data, person.id);
  const { currentDays, longestDays } = streakOn(today, eatingStretches(mealDaysOf(data, person.id)));
  // Either is enough for the block: a day with a meal up to today, or a calorie goal. So a goal
  // shows before the first meal is written down.
  if (longestDays === 0 && goal.calories === 0) return undefined;
  const eaten = sumOf(mealsOf(data, person.id, today, today));
  // A target for this very day goes before the general goal.
  const target = targetOn(data, person, today) ?? goal;
  return {
    todayCalories: eaten.calories,
    goalCalories: target.calories,
    todayProteinG: eaten.proteinG,
    goalProteinG: target.proteinG,
    streak: { currentDays, longestDays },
  };
}

function raceBlock(data: Data, person: Person, today: string) {
  const goal = runningGoalOf(data, person.id);
  // Dates as YYYY-MM-DD compare correctly as text. On race day itself the block still shows, and
  // it is gone the day after.
  if (!goal?.enabled || goal.goalType !== 'race' || !goal.raceDate || goal.raceDate < today) return undefined;
  const { completionPct, projectedRaceTimeS, targetKm } = currentWeek(planOf(data, person, goal, today));
  return {
    raceLabel: labelOf(data, goal),
    raceDate: goal.raceDate,
    daysToRace: daysBetween(today, goal.raceDate),
    predictedTimeS: projectedRaceTimeS,
    targetTimeS: goal.targetTimeS,
    targetKm,
    completionPct,
  };
}

function runningBlock(data: Data, person: Person, today: string) {
  const runs = runsOf(data, person.id);
  const race = raceBlock(data, person, today);
  // A race ahead is enough for the block, even before the first run.
  if (runs.length === 0 && !race) return undefined;
  const { records, streak, weeklyVolume } = summarize(runs, today, runningGoalOf(data, person.id));
  // Weeks are known by their Monday. A week that isn't in the list counts as 0 km.
  const thisWeek = weeklyVolume.find(({ weekStart }) => weekStart === mondayOf(today));
  return { weekKm: thisWeek?.distanceKm ?? 0, streak, records, race };
}

/** As people read it, with the year when it isn't this one: the app shows it just like that. */
function dayInWords(day: string, today: string): string {
  // Seen from 2027-01-02, the day 2026-12-30 reads 'Dec 30, 2026', and 2027-01-01 reads 'Jan 1':
  // an undefined year is left out.
  const year = day.slice(0, 4) === today.slice(0, 4) ? undefined : 'numeric';
  const parts = { month: 'short', day: 'numeric', year, timeZone: 'UTC' } as const;
  // The day is both read and written in UTC. With the server's own time zone, midnight could fall
  // on the day before.
  return new Date(`${day}T00:00:00Z`).toLocaleDateString('en-US', parts);
}

/**
 * Finds the latest date by comparing text, in whatever order the sessions come. Without a trained
 * session it gives '', which `liftingBlock` takes for nothing to show.
 */
const lastTrainedOn = once((sessions: readonly Readonly<WorkoutSession>[]) =>
  sessions.filter(isTrained).reduce((last, { date }) => (date > last ? date : last), ''),
);

function liftingBlock(data: Data, personId: number, today: string) {
  const latest = lastTrainedOn(data.table(workoutSessions).having('personId', personId));
  const exerciseCount = exerciseLogs(data, personId).size;
  // A workout without sets can be finished, too.
  if (!latest || exerciseCount === 0) return undefined;
  return { exerciseCount, lastSessionDate: dayInWords(latest, today) };
}

function readinessBlock(data: Data, personId: number, today: string) {
  // Takes out what the app doesn't get in this form: the vetoes are dropped, only the notes of
  // lifting and running go on, and a null score becomes undefined so that its key is missing from
  // the answer.
  const { lifting, running, score, vetoes, ...readiness } = latestReadiness(bodyOf(data, personId, today), today);
  return { ...readiness, score: score ?? undefined, runningNote: running.note, liftingNote: lifting.note };
}

/** All that Home shows of one day. A block is missing where there is nothing to tell yet. */
export const homeSummary = (data: Data, person: Person, today: string) => ({
  activityStreak: activityStreak(data, person.id, today),
  weight: weightBlock(data, person.id, today),
  nutrition: nutritionBlock(data, person, today),
  running: runningBlock(data, person, today),
  lifting: liftingBlock(data, person.id, today),
  heatmap: heatmap(data, person.id, today),
  readiness: readinessBlock(data, person.id, today),
});
