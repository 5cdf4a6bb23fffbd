/*
 * Derives what a session is called, which status it has and what may be done with it. Nothing is
 * stored, so the answers change at midnight although the session does not.
 */
import { localToday } from '@/core/localDate';
import type { IconName } from '@/shell/widgets/Icon';
import type { Ink } from '@/shell/widgets/look/ink';

import { RUN_TYPE_LABEL } from '../format';
import type { RunPlanDay } from '../plan';
import type { RunType } from '../records';

/**
 * The two own names come after the spread, or the general labels would replace them.
 */
export const SESSION_LABEL: Record<RunType, string> = { ...RUN_TYPE_LABEL, easy: 'Easy run', long: 'Long run' };

interface SessionStatus {
  text: string;
  color: Ink;
  icon: IconName;
}

/** The first that holds. */
export function sessionStatus({ day, completed, partial, skipped }: RunPlanDay): SessionStatus {
  // Order decides where several hold: completed and partial reads "Completed", and partial today
  // reads "Partially done".
  if (completed) return { text: 'Completed', color: 'good', icon: 'check-circle' };
  if (partial) return { text: 'Partially done', color: 'warn', icon: 'progress-check' };
  if (skipped) return { text: 'Missed', color: 'bad', icon: 'close-circle-outline' };
  if (day === localToday()) return { text: 'Today', color: 'accent', icon: 'calendar-today' };
  return { text: 'Upcoming', color: 'muted', icon: 'calendar-blank-outline' };
}

interface SessionOffers {
  /** Guided by GPS, or on a treadmill. */
  canStart: boolean;
  canLog: boolean;
  /** Made easy, or brought back. */
  canSwap: boolean;
}

/**
 * `partial` is not asked for, so a session cut short today can be started again. An easy session
 * can be swapped only if a swap made it easy.
 */
export function sessionOffers({ day, runType, completed, skipped, swapped }: RunPlanDay): SessionOffers {
  return {
    canStart: !completed && day === localToday(),
    canLog: !completed,
    canSwap: !completed && !skipped && (runType !== 'easy' || swapped),
  };
}
