/*
 * Reads body weights from the phone's health platform and keeps one plausible figure a day. A
 * refused long range is tried again with at most FREE_DAYS, and any other failure ends in an empty
 * list.
 */
import type { LocalDate } from '@/core/localDate';

import { dayIn, daysBefore, FREE_DAYS, readRecords, startPlatform } from './platform';
import type { HealthWeight } from './records';

/** The last weight of each day, the newest day first. Empty when there is none to read. */
export async function fetchRecentWeights(days: number): Promise<HealthWeight[]> {
  try {
    const platform = await startPlatform();
    const now = new Date();
    const readDays = (count: number) => readRecords(platform, 'Weight', daysBefore(now, count), now);
    const readings = await readDays(days).catch(() => readDays(Math.min(days, FREE_DAYS)));

    const latest = new Map<LocalDate, number>();
    for (const { time, weight, zoneOffset } of readings) {
      const weightKg = weight?.inKilograms ?? weight?.inGrams / 1000;
      const date = dayIn(zoneOffset, time);
      // The first plausible reading met keeps the day, so the newest must come first. 82.34
      // becomes 82.3; a missing weight gives NaN, which fails both bounds.
      if (weightKg >= 20 && weightKg <= 400 && !latest.has(date)) latest.set(date, Math.round(weightKg * 10) / 10);
    }
    return [...latest].map(([date, weightKg]) => ({ date, weightKg }));
  } catch {
    return [];
  }
}
