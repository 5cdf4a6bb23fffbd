import { localToday, type LocalDate } from '@/core/localDate';

import type { GoalType, PlanSetupRequest, RunPlanGoal } from '../plan';
import { DEFAULT_TARGET_S, MIN_TARGET_S, targetOver } from '../raceDistances';

export interface GoalForm {
  goalType: GoalType;
  raceDistanceM: number | null;
  raceDate: LocalDate | null;
  /** Null lets the server choose. */
  runsPerWeek: number | null;
  targetTimeS: number | null;
  includeStrength: boolean;
}

export const openingForm: GoalForm = {
  goalType: 'race',
  raceDistanceM: null,
  raceDate: null,
  runsPerWeek: null,
  targetTimeS: null,
  includeStrength: true,
};

/** The goal that stands, also one that is turned off. A race that is over needs another day. */
export const formOf = (goal: RunPlanGoal | null): Partial<GoalForm> =>
  goal
    ? {
        goalType: goal.goal_type,
        raceDistanceM: goal.race_distance_m,
        raceDate: goal.race_date && goal.race_date > localToday() ? goal.race_date : null,
        runsPerWeek: goal.runs_per_week,
        targetTimeS: goal.target_time_s,
        includeStrength: goal.include_strength,
      }
    : {};

/** The target that `amount` more seconds make, from the distance's usual time where there is none. */
export function bumpTarget({ targetTimeS, raceDistanceM }: GoalForm, amount: number): number {
  const base = targetTimeS ?? DEFAULT_TARGET_S[raceDistanceM ?? 10000] ?? 3600;
  return Math.max(MIN_TARGET_S, base + amount);
}

/** The target goes along. Where none is known, a goal that arrives late may still bring one. */
export function chooseDistance(form: GoalForm, distanceM: number): Partial<GoalForm> {
  const targetTimeS = targetOver(distanceM, form);
  return { raceDistanceM: distanceM, ...(targetTimeS !== null && { targetTimeS }) };
}

/** With fewer runs a week than these, the long run stays too short for the race. By its metres. */
const FEWEST_RUNS: Readonly<Record<number, number>> = { 21097: 3, 42195: 4, 50000: 4 };

/** What to know before training for a race on too few days; `days` are those that the runner has. */
export function fewRunsNote({ goalType, raceDistanceM, runsPerWeek }: GoalForm, days: number): string | null {
  const fewest = (goalType === 'race' && FEWEST_RUNS[raceDistanceM ?? 0]) || 0;
  if (days < fewest) {
    return `Your ${days} days a week are too few for this race: choose more in the full setup wizard, or plan to walk part of it.`;
  }
  if (runsPerWeek === null || runsPerWeek >= fewest) return null;
  return `${runsPerWeek} runs a week are too few for this race: pick ${fewest} or more, or plan to walk part of it.`;
}

/** What the form doesn't ask for is left out, so that it stays as it is. */
export function goalRequest(form: GoalForm): PlanSetupRequest {
  const { goalType, includeStrength } = form;
  const rest = { include_strength: includeStrength };
  if (goalType === 'beginner') return { goal_type: goalType, runs_per_week: null, ...rest };
  if (goalType === 'fitness') return { goal_type: goalType, runs_per_week: form.runsPerWeek, ...rest };
  return {
    goal_type: goalType,
    race_distance_m: form.raceDistanceM,
    race_date: form.raceDate,
    runs_per_week: form.runsPerWeek,
    target_time_s: form.targetTimeS,
    ...rest,
  };
}
