/*
 * Asks the server for plan proposals that fit a goal and reads the answer field by field into
 * typed variants. A failed request is not caught here, so the caller has to handle the rejection.
 */
import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import { persist } from '@/core/api/persist';
import { localToday } from '@/core/localDate';

import type { PlanSetupRequest, Progression } from '../../plan';

/** One of the plans that the server proposes. */
export interface PlanVariant {
  key: string;
  label: string;
  blurb: string;
  recommended: boolean;
  /** Week by week. */
  weeklyKm: number[];
  runsPerWeek: number;
  peakKm: number;
  peakLongKm: number;
  progression: Progression;
}

export async function previewPlans(goal: PlanSetupRequest): Promise<PlanVariant[]> {
  // The date comes after the spread, so it would win over a field of the same name in the goal.
  const body = { ...goal, client_date: localToday() };
  const { data } = await persist(() => client.post('/api/running/plan/preview/', body));
  return read(data).list('variants', (variant) => {
    const { flag, number, text, value } = read(variant);
    // Anything but an array becomes an empty list, so weeklyKm can always be iterated.
    const weeklyKm = value('weeklyKm');
    return {
      key: text('key'),
      label: text('label'),
      blurb: text('blurb'),
      recommended: flag('recommended'),
      weeklyKm: Array.isArray(weeklyKm) ? weeklyKm.map(Number) : [],
      runsPerWeek: number('runsPerWeek'),
      peakKm: number('peakKm'),
      peakLongKm: number('peakLongKm'),
      progression: text('progression', 'steady') as Progression,
    };
  });
}
