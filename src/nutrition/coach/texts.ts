import { roundHalfUp } from '@/core/numbers';

import type { NutritionCoaching, NutritionReview } from '../coachRecords';
import type { StatProps } from '../widgets/StatRow';

const AIMS: Record<NutritionCoaching['goal_type'], string> = {
  lose: '↓ Losing',
  gain: '↑ Gaining',
  maintain: '— Maintaining',
  '': '— Maintaining',
};

/** "↓ Losing · 0.5 kg/week" */
export function goalLine({ goal_type, rate_kg_per_week: rate }: NutritionCoaching): string {
  const aim = AIMS[goal_type] ?? AIMS.maintain;
  return rate ? `${aim} · ${Math.abs(rate)} kg/week` : aim;
}

const withDecimals = (value: number, decimals: number) => roundHalfUp(value, decimals).toFixed(decimals);

function weeklyChange(change: number | null): StatProps {
  const label = 'kg/week';
  if (change === null) return { value: '—', label };
  const text = withDecimals(change, 2);
  const shown = Number(text);
  if (shown === 0) return { value: text, label };
  return shown < 0 ? { value: text, label, color: 'good' } : { value: `+${text}`, label, color: 'warn' };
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
