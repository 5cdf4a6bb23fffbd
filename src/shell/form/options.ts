/*
 * Holds the fixed lists that the profile's questions are answered from. Each list pairs the value
 * that is stored with the words, and for some an icon, that are shown, and pieces such as
 * `SportGrid` draw them in the order given here. The goals are the exception: their values and
 * order come from the contract, and only their looks are added here.
 */
import { FITNESS_GOALS, type FitnessGoal } from '@/core/contract/goals';
import type { IconName } from '../widgets/Icon';

export interface ProfileOption {
  /** As the profile stores it. */
  value: string;
  /**
   * Only shown, so it can be reworded freely, while a changed `value` would no longer match what
   * profiles already hold.
   */
  label: string;
  /**
   * Optional here; `CardOption` makes both this and `desc` required, as a card draws them without
   * checking.
   */
  icon?: IconName;
  desc?: string;
}

/** An option that is shown as a card. */
export type CardOption = ProfileOption & Required<Pick<ProfileOption, 'icon' | 'desc'>>;

export const GENDER_OPTIONS: readonly ProfileOption[] = [
  { value: '', label: 'Prefer not' },
  { value: 'female', label: 'Female' },
  { value: 'male', label: 'Male' },
  { value: 'non_binary', label: 'Non-binary' },
  { value: 'other', label: 'Other' },
];

/** Several can be chosen; the profile joins their values with ",". */
export const SPORT_OPTIONS: readonly CardOption[] = [
  { value: 'weightlifting', label: 'Weightlifting', icon: 'weight-lifter', desc: 'Strength & hypertrophy' },
  { value: 'running', label: 'Running', icon: 'run', desc: 'Distance, pace & races' },
  { value: 'cycling', label: 'Cycling', icon: 'bike', desc: 'Road or mountain' },
  { value: 'swimming', label: 'Swimming', icon: 'swim', desc: 'Pool or open water' },
  { value: 'team_sports', label: 'Team sports', icon: 'soccer', desc: 'Football, basketball…' },
  { value: 'mixed', label: 'Mixed / CrossFit', icon: 'dumbbell', desc: 'HIIT, CrossFit & more' },
];

/**
 * Keyed by `FitnessGoal`, so that a goal added to the contract without a label fails to compile.
 */
const GOALS: Record<FitnessGoal, Omit<ProfileOption, 'value'>> = {
  build_muscle: { label: 'Build muscle', icon: 'arm-flex-outline' },
  lose_fat: { label: 'Lose fat', icon: 'fire' },
  improve_endurance: { label: 'Improve endurance', icon: 'heart-pulse' },
  run_race: { label: 'Train for a race', icon: 'trophy-outline' },
  increase_speed: { label: 'Increase speed', icon: 'lightning-bolt' },
  maintain: { label: 'Maintain', icon: 'check-circle-outline' },
  general_fitness: { label: 'General fitness', icon: 'heart-outline' },
};
/**
 * For `run_race` this gives value "run_race", label "Train for a race" and the trophy icon.
 * Reordering `GOALS` changes nothing on screen; the order is that of `FITNESS_GOALS`.
 */
export const GOAL_OPTIONS: readonly ProfileOption[] = FITNESS_GOALS.map((value) => ({ value, ...GOALS[value] }));

export const ACTIVITY_OPTIONS: readonly ProfileOption[] = [
  { value: 'sedentary', label: 'Sedentary', desc: 'Little or no exercise' },
  { value: 'light', label: 'Light', desc: '1–3 days/week' },
  { value: 'moderate', label: 'Moderate', desc: '3–5 days/week' },
  { value: 'very_active', label: 'Very active', desc: '6–7 days/week' },
];

export const EXPERIENCE_OPTIONS: readonly ProfileOption[] = [
  { value: 'beginner', label: 'Beginner' },
  { value: 'intermediate', label: 'Intermediate' },
  { value: 'advanced', label: 'Advanced' },
  { value: 'elite', label: 'Elite' },
];

/**
 * Strings, like the other values here, so compare with "4" and not with 4.
 */
export const TRAINING_DAYS = ['1', '2', '3', '4', '5', '6', '7'] as const;
