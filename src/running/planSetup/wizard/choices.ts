/*
 * Holds the fixed choices and texts the wizard's steps are drawn from, in the order they appear.
 * Where an entry has a key, that is the value stored, while the label is only for display and can
 * be reworded freely.
 */
import type { IconName } from '@/shell/widgets/Icon';

import type { Ability, BodyPart, GoalType, Progression } from '../../plan';

export const GOALS: readonly { key: GoalType; label: string; desc: string; icon: IconName }[] = [
  { key: 'race', label: 'Train for a race', desc: '5K to 50K — peak on race day', icon: 'flag-checkered' },
  { key: 'fitness', label: 'Get fitter', desc: 'A rolling weekly plan, no race needed', icon: 'heart-pulse' },
  { key: 'beginner', label: 'Start from zero', desc: 'Walk-run your way to 30 minutes', icon: 'sprout' },
];

/**
 * There is no entry for an open answer: that is the empty string in the answers.
 */
export const ABILITIES: readonly { key: Ability; label: string }[] = [
  { key: 'new', label: 'New to running' },
  { key: 'beginner', label: 'Beginner' },
  { key: 'intermediate', label: 'Intermediate' },
  { key: 'advanced', label: 'Advanced' },
  { key: 'elite', label: 'Elite' },
];

export const BODY_PARTS: readonly BodyPart[] = ['knee', 'shin', 'ankle', 'foot', 'hip', 'back', 'hamstring', 'calf'];

/**
 * The position carries the meaning: its index is the day number in chosenDays and in the payload,
 * so Monday has to stay first and the order fixed.
 */
export const WEEKDAYS = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'] as const;

/**
 * WeekStep uses the titles as React keys, so no two may be alike.
 */
export const WEEK_RULES: readonly { icon: IconName; title: string; text: string }[] = [
  {
    icon: 'scale-balance',
    title: '~80% easy, 20% hard',
    text: 'The easy/hard split elite endurance training is built on',
  },
  {
    icon: 'sleep',
    title: '48h+ between hard sessions',
    text: 'Intervals and tempo never land back to back — adaptation happens in the recovery',
  },
  {
    icon: 'road-variant',
    title: 'Long run next to a rest day',
    text: 'Your biggest session gets the weekend slot and a fresh start',
  },
  {
    icon: 'dumbbell',
    title: 'Strength on easy days',
    text: "Optional S&C sessions land where they can't steal from the key runs",
  },
];

/**
 * Keys and labels differ in wording: 'steady' shows as Balanced. ReadyStep counts on an entry for
 * each Progression.
 */
export const PROGRESSIONS: readonly { key: Progression; label: string }[] = [
  { key: 'gradual', label: 'Gentle' },
  { key: 'steady', label: 'Balanced' },
  { key: 'progressive', label: 'Ambitious' },
];
