/*
 * Option lists for the card pickers on the goals screen. The activity and fitness lists feed the
 * calculation from the profile, the diet and protein lists are saved straight into the goal. In
 * each entry `value` is what gets stored, while `label` and `desc` are display text.
 */
import type { DietStyle, ProteinLevel } from '../goalRecords';
import type { Choice } from '../widgets/ChoiceCards';

export const ACTIVITY_LEVELS: readonly Choice<string>[] = [
  { value: 'sedentary', label: 'Sedentary', desc: 'Little or no exercise' },
  { value: 'light', label: 'Light', desc: '1–3 days/week' },
  { value: 'moderate', label: 'Moderate', desc: '3–5 days/week' },
  { value: 'very_active', label: 'Very Active', desc: '6–7 days/week' },
];

export const FITNESS_GOALS: readonly Choice<string>[] = [
  { value: 'lose_fat', label: 'Lose Fat', desc: '-400 kcal deficit' },
  { value: 'maintain', label: 'Maintain', desc: 'Stay at TDEE' },
  { value: 'build_muscle', label: 'Build Muscle', desc: '+300 kcal surplus' },
  { value: 'general_fitness', label: 'General Fitness', desc: 'Balanced approach' },
];

/**
 * Value and label can differ: `low_fat` is shown as "High carb". Picking `high_protein` also
 * disables the protein cards in StyleSection, which compares against that exact value.
 */
export const DIET_STYLES: readonly Choice<DietStyle>[] = [
  { value: 'balanced', label: 'Balanced', desc: 'Even carbs & fat' },
  { value: 'low_fat', label: 'High carb', desc: 'Low fat, fuel training' },
  { value: 'low_carb', label: 'Low carb', desc: 'Carbs ≤ 25% of kcal' },
  { value: 'keto', label: 'Keto', desc: '~30 g carbs' },
  { value: 'high_protein', label: 'High protein', desc: 'Max protein' },
];

export const PROTEIN_LEVELS: readonly Choice<ProteinLevel>[] = [
  { value: 'low', label: 'Low', desc: '1.4 g/kg' },
  { value: 'moderate', label: 'Moderate', desc: '1.8 g/kg' },
  { value: 'high', label: 'High', desc: '2.2 g/kg' },
  { value: 'extra_high', label: 'Extra high', desc: '2.6 g/kg' },
];
