/*
 * Holds the options for setting up the coach, mostly as values with their texts. Paces work
 * differently: the form keeps the index of a row and not its rate, so their order carries meaning.
 */
import type { DietStyle, ProteinLevel } from '../goalRecords';
import type { GoalType } from '../coachRecords';
import type { Choice } from '../widgets/ChoiceCards';

export const GOALS: readonly Choice<GoalType>[] = [
  { value: 'lose', label: 'Lose weight', desc: 'Steady fat loss while keeping muscle' },
  { value: 'maintain', label: 'Maintain', desc: 'Hold your weight, eat at your true burn' },
  { value: 'gain', label: 'Gain weight', desc: 'Lean gaining without excess fat' },
];

interface Pace {
  label: string;
  kgPerWeek: number;
}

/**
 * Rates have no sign here; form.ts adds the direction, so row 1 of `lose` becomes -0.5. Row 1 also
 * stands in for a rate that matches no row, and an index past the end takes the last one. A saved
 * rate finds its row with less than 0.05 kg of difference, so rows closer together than that could
 * be confused. The empty list for `maintain` gives a rate of 0 and skips the check of the target
 * weight.
 */
export const PACE_OPTIONS: Record<GoalType, readonly Pace[]> = {
  lose: [
    { label: 'Relaxed · 0.25 kg/week', kgPerWeek: 0.25 },
    { label: 'Moderate · 0.5 kg/week', kgPerWeek: 0.5 },
    { label: 'Aggressive · 0.75 kg/week', kgPerWeek: 0.75 },
  ],
  maintain: [],
  gain: [
    { label: 'Lean · 0.1 kg/week', kgPerWeek: 0.1 },
    { label: 'Moderate · 0.25 kg/week', kgPerWeek: 0.25 },
    { label: 'Fast · 0.4 kg/week', kgPerWeek: 0.4 },
  ],
};

export const DIET_STYLES: readonly Choice<DietStyle>[] = [
  { value: 'balanced', label: 'Balanced', desc: 'Even split of carbs and fat' },
  { value: 'low_fat', label: 'High carb / low fat', desc: 'Fuel for endurance blocks' },
  { value: 'low_carb', label: 'Low carb', desc: 'Carbs capped at ~25% of calories' },
  { value: 'keto', label: 'Keto', desc: '~30 g carbs, fat covers the rest' },
  { value: 'high_protein', label: 'High protein', desc: 'Max protein, balanced remainder' },
];

export const PROTEIN_LEVELS: readonly Choice<ProteinLevel>[] = [
  { value: 'low', label: 'Low', desc: '1.4 g/kg' },
  { value: 'moderate', label: 'Moderate', desc: '1.8 g/kg' },
  { value: 'high', label: 'High', desc: '2.2 g/kg' },
  { value: 'extra_high', label: 'Extra', desc: '2.6 g/kg' },
];

export const TRAINING_BOOSTS: readonly Choice<number>[] = [
  { value: 0, label: 'Off' },
  { value: 150, label: '+150', desc: 'kcal' },
  { value: 250, label: '+250', desc: 'kcal' },
  { value: 350, label: '+350', desc: 'kcal' },
];

/**
 * 7 is also what the opening form starts with and what daysToCheckIn falls back on.
 */
export const CHECK_IN_INTERVALS: readonly Choice<number>[] = [
  { value: 5, label: 'Every 5 days' },
  { value: 7, label: 'Weekly · recommended' },
  { value: 14, label: 'Every 2 weeks' },
];
