import { addDays, daysBetween, mondayOf } from '../../clock';
import type { Data } from '../../data';
import { targetOn } from '../nutrition/days';
import { goalOf } from '../nutrition/goals';
import { mealsOf } from '../nutrition/meals';
import { sumOf } from '../nutrition/nutrients';
import { weighInsOf } from '../nutrition/records';
import { forecast } from '../nutrition/review';
import { weightTrend } from '../nutrition/trend';
import type { Person } from '../people/records';
import { goalOf as runningGoalOf, labelOf, planOf } from '../running/goals';
import { currentWeek } from '../running/plan/week';
import { runsOf } from '../running/records';
import { summarize } from '../running/summary';
import { bodyOf } from '../wellness/body';
import { latestReadiness } from '../wellness/readiness';
import { activityStreak, trainedWorkouts, heatmap } from './activity';
import { streakOn } from './streak';

const SPARKLINE_DAYS = 30;

function weightBlock(data: Data, personId: number, today: string) {
  const weights = weighInsOf(data, personId).filter(({ date }) => date <= today);
  const trend = weightTrend(weights);
  if (!trend) return undefined;
  const goal = goalOf(data, personId);
  const { onPace, projectedDate } = forecast(trend, goal, today);
  return {
    ...trend,
    entries: weights.filter(({ date }) => date > addDays(today, -SPARKLINE_DAYS)).map(({ weightKg }) => ({ weightKg })),
    startWeightKg: weights[0]!.weightKg,
    // Without the calorie coach there is no plan to keep to.
    ...(goal.coachingEnabled
      ? { targetWeightKg: goal.targetWeightKg, etaDate: projectedDate, onPace }
      : { targetWeightKg: null, etaDate: null, onPace: null }),
  };
}

function nutritionBlock(data: Data, person: Person, today: string) {
  const goal = goalOf(data, person.id);
  const meals = mealsOf(data, person.id, '', today);
  if (meals.length === 0 && goal.calories === 0) return undefined;
  const eaten = sumOf(meals.filter(({ date }) => date === today));
  const target = targetOn(data, person, today) ?? goal;
  const { currentDays, longestDays } = streakOn(today, new Set(meals.map(({ date }) => date)));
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
  const runs = runsOf(data, person.id).filter(({ date }) => date <= today);
  const race = raceBlock(data, person, today);
  if (runs.length === 0 && !race) return undefined;
  const { records, streak, weeklyVolume } = summarize(runs, today, runningGoalOf(data, person.id));
  const thisWeek = weeklyVolume.find(({ weekStart }) => weekStart === mondayOf(today));
  return { weekKm: thisWeek?.distanceKm ?? 0, streak, records, race };
}

/** As people read it: the app shows it just like that. */
const toMonthAndDay = (day: string) =>
  new Date(`${day}T00:00:00Z`).toLocaleDateString('en-US', { month: 'short', day: 'numeric', timeZone: 'UTC' });

function liftingBlock(data: Data, personId: number) {
  const sessions = trainedWorkouts(data, personId).sort((a, b) => a.date.localeCompare(b.date));
  const latest = sessions.at(-1);
  if (!latest) return undefined;
  const trained = sessions.flatMap(({ exercises }) => exercises.map(({ exerciseId }) => exerciseId));
  return { exerciseCount: new Set(trained).size, lastSessionDate: toMonthAndDay(latest.date) };
}

function readinessBlock(data: Data, personId: number, today: string) {
  const { lifting, running, score, vetoes, ...readiness } = latestReadiness(bodyOf(data, personId, today), today);
  return { ...readiness, score: score ?? undefined, runningNote: running.note, liftingNote: lifting.note };
}

/** All that Home shows of one day. A block is missing where there is nothing to tell yet. */
export const homeSummary = (data: Data, person: Person, today: string) => ({
  activityStreak: activityStreak(data, person.id, today),
  weight: weightBlock(data, person.id, today),
  nutrition: nutritionBlock(data, person, today),
  running: runningBlock(data, person, today),
  lifting: liftingBlock(data, person.id),
  heatmap: heatmap(data, person.id, today),
  readiness: readinessBlock(data, person.id, today),
});
