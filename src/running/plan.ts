import type { RunGoal } from '@/core/contract/goals';
import { read } from '@/core/api/fields';
import { addDaysIso, localToday, type LocalDate } from '@/core/localDate';

import type { RunType } from './records';

export type GoalType = RunGoal;
export type Ability = 'new' | 'beginner' | 'intermediate' | 'advanced' | 'elite';
export type Progression = 'gradual' | 'steady' | 'progressive';
export type BodyPart = 'knee' | 'shin' | 'ankle' | 'foot' | 'hip' | 'back' | 'hamstring' | 'calf';

/** In the names of the set-up request, so that forms can be filled from it. */
export interface RunPlanGoal {
  goal_type: GoalType;
  race_distance_m: number | null;
  race_label: string;
  race_date: LocalDate | null;
  target_time_s: number | null;
  /** Null lets the server choose. */
  runs_per_week: number | null;
  include_strength: boolean;
  ability: Ability | '';
  /** 0 is Monday; empty means any. */
  available_days: number[];
  progression: Progression;
  current_injuries: BodyPart[];
  past_injuries: BodyPart[];
  /** False once the runner has turned the plan off; the goal stays. */
  enabled: boolean;
  last_check_in: string | null;
}

/** One step of a structured session, of the plan or of a quick workout. */
export interface RunStep {
  /** "work" is what is hard. */
  kind: 'warmup' | 'work' | 'recover' | 'cooldown' | 'steady';
  label: string;
  durationS: number | null;
  /** Wins over the duration. */
  distanceM: number | null;
  /** The faster end. */
  paceLoSPerKm: number | null;
  paceHiSPerKm: number | null;
  /** Null is once. */
  reps: number | null;
  /** Seconds of recovery between repetitions. */
  restS: number | null;
}

/** A planned session. */
export interface RunPlanDay {
  day: LocalDate;
  runType: RunType;
  distanceKm: number;
  /** The faster end; missing without a target, as on days of walking and running. */
  paceLoSPerKm?: number | null;
  paceHiSPerKm?: number | null;
  completed: boolean;
  /** A run was logged, and fell short. */
  partial: boolean;
  /** Its day has come, and it isn't done. */
  due: boolean;
  skipped: boolean;
  /** Made easy with `toggleNotFeeling100`. */
  swapped: boolean;
  actual: { distanceKm: number; paceSPerKm: number | null } | null;
  paceNote: string | null;
  structure: string | null;
  steps: RunStep[];
  /** Why the session is in the plan. */
  briefing: string | null;
}

export type DayMark = 'done' | 'partial' | 'missed' | 'planned';

/** How a session stands in the week. Today's is never missed. */
export function dayMarkOf({ day, completed, partial, due }: RunPlanDay): DayMark {
  if (completed) return 'done';
  if (partial) return 'partial';
  return due && day !== localToday() ? 'missed' : 'planned';
}

export interface WeeklyReview {
  lastWeekKm: number;
  lastWeekSessionsDone: number;
  lastWeekSessionsPlanned: number;
  feltHard: boolean;
  /** Why this week's volume is what it is: "growth", "cutback", "taper", "race_week", "recovery", … */
  reason: string;
  /** For "growth": by how many per cent. */
  reasonDelta: number | null;
  anchorK5S: number | null;
  anchorTrend: string | null;
}

export interface StrengthDay {
  day: LocalDate;
  focus: string;
  durationMin: number;
  title: string;
  /** "3", and "10" or "8 a side". */
  exercises: { name: string; sets: string; reps: string }[];
}

export interface PaceInsight {
  /** "ahead", "on_point", or anything else for slower. */
  status: string;
  sampleSize: number;
  medianDeviationSPerKm: number;
  suggestedAdjustSPerKm: number;
}

export interface RaceResult {
  distanceKm: number;
  timeS: number;
  targetTimeS: number | null;
  /** 0 or less is on or under target. */
  deltaS: number | null;
  recoveryDaysLeft: number;
}

export interface RunPlanWeek {
  weekStart: LocalDate;
  /** 0 in race week. */
  weeksToRace: number | null;
  targetKm: number;
  schedule: RunPlanDay[];
  est5kS: number;
  /** The estimate comes from logged runs, else from the set-up's answers. */
  fitnessFromData: boolean;
  projectedRaceTimeS: number;
  fitnessRaceTimeS: number;
  targetAmbitious: boolean;
  /** What to do about a race whose distance is out of reach. */
  distanceNote: string | null;
  completionPct: number | null;
  lastWeekKm: number;
  paceInsight: PaceInsight | null;
  fatigueHold: boolean;
  easyHrNote: boolean;
  paceAdjustSPerKm: number;
  beginnerWeek: number | null;
  beginnerTotalWeeks: number | null;
  graduated: boolean;
  phase: string | null;
  raceResult: RaceResult | null;
  weeklyReview: WeeklyReview | null;
  strengthDays: StrengthDay[];
  readiness: { band: string; note: string } | null;
}

/** A week that the device has kept may have ended since. */
export const isWeekOver = ({ weekStart }: RunPlanWeek): boolean =>
  weekStart !== '' && addDaysIso(weekStart, 7) <= localToday();

export interface RunPlan {
  goal: RunPlanGoal | null;
  planWeek: RunPlanWeek | null;
  canUndo: boolean;
}

/** What the set-up screens send; a missing key leaves the stored value as it is. */
export interface PlanSetupRequest {
  goal_type: GoalType;
  race_distance_m?: number | null;
  race_date?: LocalDate | null;
  target_time_s?: number | null;
  ability?: Ability;
  seed_k5_s?: number;
  current_injuries?: BodyPart[];
  past_injuries?: BodyPart[];
  available_days?: number[];
  include_strength?: boolean;
  runs_per_week?: number | null;
  progression?: Progression;
}

const listOf = <Item>(value: unknown): Item[] => (Array.isArray(value) ? (value as Item[]) : []);

/** For a part of an answer that may be missing. */
const partOf = <Part>(answer: unknown, from: (fields: ReturnType<typeof read>) => Part): Part | null =>
  answer ? from(read(answer)) : null;

function normalizeGoal(answer: unknown): RunPlanGoal {
  const { text, number, numbers, value } = read(answer);
  return {
    goal_type: text('goalType', 'race') as GoalType,
    race_distance_m: number('raceDistanceM', null),
    race_label: text('raceLabel'),
    race_date: text('raceDate', null),
    target_time_s: number('targetTimeS', null),
    runs_per_week: number('runsPerWeek', null),
    include_strength: value('includeStrength') !== false,
    ability: text('ability') as Ability | '',
    available_days: numbers('availableDays'),
    progression: text('progression', 'steady') as Progression,
    current_injuries: listOf(value('currentInjuries')),
    past_injuries: listOf(value('pastInjuries')),
    enabled: value('enabled') !== false,
    last_check_in: text('lastCheckIn', null),
  };
}

function normalizeStep(answer: object): RunStep {
  const { number, text } = read(answer);
  return {
    kind: text('kind', 'steady') as RunStep['kind'],
    label: text('label'),
    durationS: number('durationS', null),
    distanceM: number('distanceM', null),
    paceLoSPerKm: number('paceLoSPerKm', null),
    paceHiSPerKm: number('paceHiSPerKm', null),
    reps: number('reps', null),
    restS: number('restS', null),
  };
}

function normalizeDay(answer: object): RunPlanDay {
  const { flag, list, number, text, value } = read(answer);
  return {
    day: text('day'),
    runType: text('runType', 'easy') as RunType,
    distanceKm: number('distanceKm'),
    paceLoSPerKm: number('paceLoSPerKm', null),
    paceHiSPerKm: number('paceHiSPerKm', null),
    completed: flag('completed'),
    partial: flag('partial'),
    due: flag('due'),
    skipped: flag('skipped'),
    swapped: flag('swapped'),
    actual: partOf(value('actual'), (actual) => ({
      distanceKm: actual.number('distanceKm'),
      paceSPerKm: actual.number('paceSPerKm', null),
    })),
    paceNote: text('paceNote', null),
    structure: text('structure', null),
    steps: list('steps', normalizeStep),
    briefing: text('briefing', null),
  };
}

function normalizeReview(answer: unknown): WeeklyReview {
  const { flag, number, text } = read(answer);
  return {
    lastWeekKm: number('lastWeekKm'),
    lastWeekSessionsDone: number('lastWeekSessionsDone'),
    lastWeekSessionsPlanned: number('lastWeekSessionsPlanned'),
    feltHard: flag('feltHard'),
    reason: text('reason', 'growth'),
    reasonDelta: number('reasonDelta', null),
    anchorK5S: number('anchorK5S', null),
    anchorTrend: text('anchorTrend', null),
  };
}

function normalizeStrengthDay(answer: object): StrengthDay {
  const { list, number, text } = read(answer);
  return {
    day: text('day'),
    focus: text('focus'),
    durationMin: number('durationMin', 25),
    title: text('title', 'Strength'),
    exercises: list('exercises', (exercise) => {
      const planned = read(exercise);
      return { name: planned.text('name'), sets: planned.text('sets'), reps: planned.text('reps') };
    }),
  };
}

function normalizeWeek(answer: unknown): RunPlanWeek {
  const { flag, list, number, text, value } = read(answer);
  const review = value('weeklyReview');
  return {
    weekStart: text('weekStart'),
    weeksToRace: number('weeksToRace', null),
    targetKm: number('targetKm'),
    schedule: list('schedule', normalizeDay),
    est5kS: number('est5KS', number('est5kS')),
    fitnessFromData: flag('fitnessFromData'),
    projectedRaceTimeS: number('projectedRaceTimeS'),
    fitnessRaceTimeS: number('fitnessRaceTimeS'),
    targetAmbitious: flag('targetAmbitious'),
    distanceNote: text('distanceNote', null),
    completionPct: number('completionPct', null),
    lastWeekKm: number('lastWeekKm'),
    paceInsight: partOf(value('paceInsight'), (insight) => ({
      status: insight.text('status'),
      sampleSize: insight.number('sampleSize'),
      medianDeviationSPerKm: insight.number('medianDeviationSPerKm'),
      suggestedAdjustSPerKm: insight.number('suggestedAdjustSPerKm'),
    })),
    fatigueHold: flag('fatigueHold'),
    easyHrNote: flag('easyHrNote'),
    paceAdjustSPerKm: number('paceAdjustSPerKm'),
    beginnerWeek: number('beginnerWeek', null),
    beginnerTotalWeeks: number('beginnerTotalWeeks', null),
    graduated: flag('graduated'),
    phase: text('phase', null),
    raceResult: partOf(value('raceResult'), (result) => ({
      distanceKm: result.number('distanceKm'),
      timeS: result.number('timeS'),
      targetTimeS: result.number('targetTimeS', null),
      deltaS: result.number('deltaS', null),
      recoveryDaysLeft: result.number('recoveryDaysLeft'),
    })),
    weeklyReview: review ? normalizeReview(review) : null,
    strengthDays: list('strengthDays', normalizeStrengthDay),
    readiness: partOf(value('readiness'), ({ text: said }) => ({ band: said('band'), note: said('note') })),
  };
}

export function normalizePlanPayload(answer: unknown): RunPlan {
  const { flag, value } = read(answer);
  const goal = value('goal');
  const week = value('week');
  return {
    goal: goal ? normalizeGoal(goal) : null,
    planWeek: week ? normalizeWeek(week) : null,
    canUndo: flag('canUndo'),
  };
}
