import { decimal, shortDay, signed, withDecimals } from '@/core/format';
import { roundHalfUp } from '@/core/numbers';

import type { NutritionCoaching, NutritionReview } from '../coachRecords';
import type { StatProps } from '../widgets/StatRow';

const AIMS: Record<NutritionCoaching['goal_type'], string> = {
  lose: '↓ Losing',
  gain: '↑ Gaining',
  maintain: '— Maintaining',
  '': '— Maintaining',
};

/** "↓ Losing · 0.5 kg/week"; whoever has arrived no longer wants to. */
export function goalLine({ goal_type, rate_kg_per_week: rate, standing, target_weight_kg }: NutritionCoaching): string {
  if (standing === 'arrived') return `✓ Goal reached · ${target_weight_kg} kg`;
  const aim = AIMS[goal_type] ?? AIMS.maintain;
  return rate ? `${aim} · ${Math.abs(rate)} kg/week` : aim;
}

function weeklyChange(change: number | null): StatProps {
  const label = 'kg/week';
  if (change === null) return { value: '—', label };
  const value = signed(change, 2);
  const shown = Number(value);
  return { value, label, color: shown === 0 ? undefined : shown < 0 ? 'good' : 'warn' };
}

export const statusStats = (coaching: NutritionCoaching): StatProps[] => [
  { value: String(roundHalfUp(coaching.tdee)), label: 'est. burn/day' },
  {
    value: coaching.trend_weight_kg === null ? '—' : withDecimals(coaching.trend_weight_kg, 1),
    label: 'trend kg',
  },
  weeklyChange(coaching.weekly_change_kg),
];

const ENOUGH_PROTEIN_PCT = 90;

export const reviewStats = (review: NutritionReview): StatProps[] => [
  { value: `${review.days_logged}/7`, label: 'logged' },
  { value: String(review.avg_calories ?? '—'), label: 'avg kcal' },
  { value: `${review.on_target_days}/${review.days_logged}`, label: 'on target' },
  {
    value: review.protein_pct === null ? '—' : `${review.protein_pct}%`,
    label: 'protein',
    color: (review.protein_pct ?? 0) >= ENOUGH_PROTEIN_PCT ? 'good' : undefined,
  },
];

const OFF_PACE = 'Trend is off pace — keep logging and weighing in; the next check-in will adjust your targets.';

/** So far from the target, what somebody eats decides where their weight goes, not the target. */
const OFF_TARGET_KCAL = 150;
const LOGGED_DAYS = 4;

/** Targets that nobody eats by aren't changed by the next check-in. */
function behindText(review: NutritionReview, targetCalories: number) {
  const { avg_calories: eaten, days_logged: days, on_target_days, rate_kg_per_week: rate } = review;
  const more = eaten === null || targetCalories === 0 ? 0 : eaten - targetCalories;
  const isReason = more > 0 === (review.weekly_change_kg ?? 0) > (rate ?? 0);
  const isEatenBy = days < LOGGED_DAYS || on_target_days >= days / 2 || Math.abs(more) < OFF_TARGET_KCAL;
  if (isEatenBy || !isReason) return OFF_PACE;
  const amount = `${50 * Math.round(Math.abs(more) / 50)} kcal a day ${more > 0 ? 'more' : 'less'}`;
  const slower = rate ? ', or choose a slower pace' : '';
  return `You eat about ${amount} than your target. That is why your weight doesn't follow your plan; the target itself is right. Come closer to it${slower}.`;
}

/** From here on it is more than a body goes up and down by itself. */
const PAST_KG = 1;
const MOVING_KG = 0.25;

function arrivedText({
  target_weight_kg: target,
  trend_weight_kg: trend,
  weekly_change_kg,
  rate_kg_per_week,
}: NutritionReview) {
  const [change, rate] = [weekly_change_kg ?? 0, rate_kg_per_week ?? 0];
  const isPast = trend !== null && target !== null && Math.abs(trend - target) > PAST_KG;
  if (!isPast || Math.abs(change) <= MOVING_KG || change * rate < 0) {
    return `You have reached ${target} kg. From here on, check-ins set your calories to stay there.`;
  }
  const [goes, eat] = rate < 0 ? ['falling', 'Eat all of'] : ['rising', 'Stay within'];
  return `You have reached ${target} kg, but your weight is still ${goes}. ${eat} your daily calories: they are there to hold it.`;
}

function aheadText({ weekly_change_kg: change, rate_kg_per_week: rate }: NutritionReview) {
  const [made, planned] = [change, rate].map((kg) => decimal(Math.abs(kg ?? 0), 2));
  return (rate ?? 0) < 0
    ? `You are losing ${made} kg a week, faster than the ${planned} kg you planned. That costs muscle, too: eat all of your daily calories.`
    : `You are gaining ${made} kg a week, faster than the ${planned} kg you planned. More of it is fat: stay within your daily calories.`;
}

/** What there is to say of where somebody stands. Who keeps the pace needs to hear nothing. */
function adviceOf(review: NutritionReview, targetCalories: number): string {
  const { standing } = review;
  if (standing === 'arrived') return arrivedText(review);
  if (standing === 'ahead') return aheadText(review);
  return standing === 'behind' ? behindText(review, targetCalories) : '';
}

/**
 * When the last weeks lead to the target weight, and what to do about it, for somebody who is to eat so much a day; either
 * may be empty.
 */
export function outlookOf(review: NutritionReview, targetCalories: number) {
  const { projected_date: day, target_weight_kg: target } = review;
  return {
    arrival:
      day && target
        ? { text: `On this trend you reach ${target} kg around`, day: shortDay(day, undefined, 'long') }
        : null,
    advice: adviceOf(review, targetCalories),
  };
}
