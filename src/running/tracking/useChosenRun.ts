import { useEffect } from 'react';
import { useLocalSearchParams } from 'expo-router';

import type { LocalDate } from '@/core/localDate';
import { logFailure } from '@/core/logFailure';

import { QUICK_WORKOUTS } from '../quickWorkouts';
import { useRunningStore } from '../store';
import type { RunKind } from './runKind';

export interface ChoosesRun {
  /** What the screen was opened for. A run that has begun stays what it is. */
  plan(kind: Partial<RunKind>): void;
  /** What the plan has for the day of this run, as far as it is known. Until the start, a newer answer counts. */
  recognize(day: LocalDate, planDay: RunKind['planDay']): void;
}

/** Tells a run what the address asks for: a day of the plan, or a quick workout. */
export function useChosenRun({ plan, recognize }: ChoosesRun): void {
  const { day, quick } = useLocalSearchParams<{ day?: string; quick?: string }>();
  const planDay = useRunningStore((store) => store.planWeek?.schedule.find((planned) => planned.day === day) ?? null);
  useEffect(() => {
    const quickWorkout = QUICK_WORKOUTS.find(({ key }) => key === quick) ?? null;
    plan({ day: day ?? null, planDay: null, quickWorkout, mode: 'run' });
    const { planWeek, fetchPlan } = useRunningStore.getState();
    if (!day || planWeek) return;
    fetchPlan().catch((error: unknown) => logFailure('The plan could not be loaded', error));
  }, [plan, day, quick]);
  useEffect(() => {
    if (day) recognize(day, planDay);
  }, [recognize, day, planDay]);
}
