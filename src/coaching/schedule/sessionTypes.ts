/*
 * Pairs each session type with the label and icon that stand for it, and finds a pair by its
 * value. The lookup takes a plain string and gives undefined when no entry matches, so a caller
 * has to cope with that.
 */
import type { IconName } from '@/shell/widgets/Icon';

import type { SessionType } from '@/core/contract/sessions';

interface SessionTypeChoice {
  value: SessionType;
  label: string;
  icon: IconName;
}

export const SESSION_TYPES: readonly SessionTypeChoice[] = [
  { value: 'strength', label: 'Strength', icon: 'dumbbell' },
  { value: 'cardio', label: 'Cardio', icon: 'run' },
  { value: 'hiit', label: 'HIIT', icon: 'lightning-bolt' },
  { value: 'mobility', label: 'Mobility', icon: 'human-handsup' },
  { value: 'flexibility', label: 'Flexibility', icon: 'yoga' },
  { value: 'assessment', label: 'Assessment', icon: 'clipboard-check-outline' },
  { value: 'other', label: 'Other', icon: 'dots-horizontal' },
];

/** Undefined for a type that this version doesn't know. */
export const findSessionType = (type: string) => SESSION_TYPES.find(({ value }) => value === type);
