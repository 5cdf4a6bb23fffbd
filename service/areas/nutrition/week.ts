import { LIGHT_DAY, MOST_EATEN } from '../../../src/core/contract/eatingWeek';
import { weekdayOf } from '../../clock';
import type { Macros } from './nutrients';
import { KCAL, type DietStyle } from './targets';

export const DAY_MODES = ['normal', 'light', 'fast', 'custom', 'training'] as const;
export type DayMode = (typeof DAY_MODES)[number];

/** By weekday, "0" for Monday; one that is missing is a normal day. */
export type WeekdayPlan = Partial<Record<string, { mode: DayMode; calories?: number }>>;

export interface WeekRhythm extends Macros {
  weekdayPlan: WeekdayPlan;
  fastDayCalories: number;
  dietStyle: DietStyle;
  /** What a day of training gets more, from the days without. */
  trainingDayBoost: number;
}

export interface DayTarget extends Macros {
  mode: DayMode;
  /** What the diary calls the day; empty for an ordinary one. */
  label: string;
}

const WEEKDAYS = [0, 1, 2, 3, 4, 5, 6];
/** Training takes no more than this from a day without. */
const MOST_TAKEN = 0.25;
const LABELS: Record<DayMode, string> = {
  normal: '',
  light: 'Light day',
  fast: 'Fast day',
  custom: 'Custom day',
  training: 'Training day',
};

interface Day {
  weekday: number;
  mode: DayMode;
  calories: number;
}

const sum = (days: readonly Day[]) => days.reduce((total, { calories }) => total + calories, 0);

/** Spreads `calories` over the days in whole numbers that have exactly this sum. */
function spread(days: readonly Day[], calories: number): void {
  const upTo = (count: number) => Math.round((calories * count) / days.length);
  days.forEach((day, index) => (day.calories += upTo(index + 1) - upTo(index)));
}

function plannedDay({ calories: usual, fastDayCalories, weekdayPlan }: WeekRhythm, weekday: number): Day {
  const { calories, mode } = weekdayPlan[weekday] ?? { mode: 'normal' };
  const byMode = { normal: usual, training: usual, custom: usual, light: usual * LIGHT_DAY, fast: fastDayCalories };
  const isSet = calories !== undefined && mode !== 'normal' && mode !== 'training';
  return { weekday, mode, calories: Math.round(isSet ? calories : byMode[mode]) };
}

/**
 * What each weekday is for. The week's sum stays: what light and fast days leave out goes to the normal ones, and what
 * training gets comes from them. Where no day is normal, nothing can take it up, and no day takes up more than people
 * eat.
 */
export function weekTargets(rhythm: WeekRhythm, trainingDays: ReadonlySet<number>): Day[] {
  const days = WEEKDAYS.map((weekday) => plannedDay(rhythm, weekday));
  const open = days.filter(({ mode }) => mode === 'normal' || mode === 'training');
  const most = Math.round(rhythm.calories * MOST_EATEN) * open.length - sum(open);
  spread(open, Math.min(most, Math.max(-sum(open), rhythm.calories * days.length - sum(days))));
  if (rhythm.trainingDayBoost === 0) return days;

  const training = open.filter(({ mode, weekday }) => mode === 'training' || trainingDays.has(weekday));
  const resting = open.filter((day) => !training.includes(day));
  const moved = Math.min(rhythm.trainingDayBoost * training.length, Math.floor(sum(resting) * MOST_TAKEN));
  if (moved === 0) return days;
  spread(training, moved);
  spread(resting, -moved);
  for (const day of training) day.mode = 'training';
  return days;
}

/** A day's own target; null when every day is the same. `trainingDays` are weekdays, 0 for Monday. */
export function dayTarget(rhythm: WeekRhythm, date: string, trainingDays: ReadonlySet<number>): DayTarget | null {
  const isSteady = Object.keys(rhythm.weekdayPlan).length === 0 && rhythm.trainingDayBoost === 0;
  if (isSteady || rhythm.calories === 0) return null;
  const { calories, mode } = weekTargets(rhythm, trainingDays)[weekdayOf(date)]!;
  return { ...dayMacros(rhythm, calories, mode), mode, label: LABELS[mode] };
}

/** Protein stays as far as a small day has room for it. Training is fuelled with carbs. */
function dayMacros(goal: WeekRhythm, calories: number, mode: DayMode): Macros {
  const proteinG = calories < goal.calories ? Math.min(goal.proteinG, calories / 2 / KCAL.proteinG) : goal.proteinG;
  const [carbs, fat] = [goal.carbsG * KCAL.carbsG, goal.fatG * KCAL.fatG];
  const rest = calories - proteinG * KCAL.proteinG;
  const isFuelled = mode === 'training' && goal.dietStyle !== 'keto' && fat < rest;
  const fatShare = carbs + fat === 0 ? 0 : fat / (carbs + fat);
  const restFat = isFuelled ? fat : rest * fatShare;
  return {
    calories,
    proteinG: Math.round(proteinG),
    carbsG: carbs + fat === 0 ? 0 : Math.round(Math.max(0, rest - restFat) / KCAL.carbsG),
    fatG: Math.round(Math.max(0, restFat) / KCAL.fatG),
  };
}
