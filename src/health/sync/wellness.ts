import type { LocalDate } from '@/core/localDate';
import type { HealthConnect, RecordResult, RecordType } from '@/native/healthConnect/types';

import { dayIn, daysBefore, readRecords, startPlatform, type Zone } from './platform';
import type { HealthWellnessDay } from './records';

const MINUTE_MS = 60_000;
/** A watch that measures all night fills one read in a month, and one that measures all day in ten days. */
const DAYS_A_READ = 7;

/** What one type has, the newest first. Where the platform refuses older ones, or the type at all, it ends there. */
async function readAll<T extends RecordType>(platform: HealthConnect, type: T, since: Date, now: Date) {
  const found: RecordResult<T>[] = [];
  try {
    for (let end = now; end > since; end = daysBefore(end, DAYS_A_READ)) {
      const start = daysBefore(end, DAYS_A_READ);
      found.push(...(await readRecords(platform, type, start > since ? start : since, end)));
    }
  } catch {
    // What was found so far counts.
  }
  return found;
}

interface Span {
  start: number;
  end: number;
  /** Where it ended. */
  zone?: Zone;
}

const minutesOf = ({ start, end }: Span) => Math.round((end - start) / MINUTE_MS);

/** Time that two apps have written down counts once. */
export function joinSpans(spans: readonly Span[]): Span[] {
  const joined: Span[] = [];
  for (const span of [...spans].sort((one, other) => one.start - other.start)) {
    const last = joined.at(-1);
    if (!last || span.start >= last.end) joined.push(span);
    else if (span.end > last.end) joined[joined.length - 1] = { ...span, start: last.start };
  }
  return joined;
}

function median(values: readonly number[]): number {
  const sorted = [...values].sort((one, other) => one - other);
  const middle = sorted.length / 2;
  return (sorted[Math.ceil(middle) - 1]! + sorted[Math.floor(middle)]!) / 2;
}

/** The nights of the last days, the oldest first. Empty when there is none to read. */
export async function fetchRecentWellness(days: number): Promise<HealthWellnessDay[]> {
  try {
    const platform = await startPlatform();
    const now = new Date();
    const since = daysBefore(now, days);
    const variability = await readAll(platform, 'HeartRateVariabilityRmssd', since, now);
    const sleep = await readAll(platform, 'SleepSession', since, now);
    const resting = await readAll(platform, 'RestingHeartRate', since, now);

    const byDay = new Map<LocalDate, { variability: number[]; sleepMinutes: number; resting: number[] }>();
    const dayOf = (moment: string | number, zone: Zone) => {
      const date = dayIn(zone, moment);
      const day = byDay.get(date) ?? { variability: [], sleepMinutes: 0, resting: [] };
      // The first day is only known from this hour on: it would replace what an earlier sync has brought of all of it.
      if (date > dayIn(zone, since)) byDay.set(date, day);
      return day;
    };
    for (const { time, zoneOffset, heartRateVariabilityMillis: ms } of variability) {
      if (ms > 0 && ms < 300) dayOf(time, zoneOffset).variability.push(ms);
    }
    const slept = sleep
      .map(({ startTime, endTime, ...record }) => ({
        start: Date.parse(startTime),
        end: Date.parse(endTime),
        // The library tells it, and its types leave it out.
        zone: (record as { endZoneOffset?: Zone }).endZoneOffset,
      }))
      .filter((span) => minutesOf(span) >= 10 && minutesOf(span) <= 1080);
    for (const span of joinSpans(slept)) dayOf(span.end, span.zone).sleepMinutes += minutesOf(span);
    for (const { time, zoneOffset, beatsPerMinute } of resting) {
      if (beatsPerMinute >= 25 && beatsPerMinute <= 120) dayOf(time, zoneOffset).resting.push(beatsPerMinute);
    }

    return [...byDay]
      .sort(([one], [other]) => one.localeCompare(other))
      .map(([date, day]) => ({
        date,
        hrvRmssdMs: day.variability.length > 0 ? Math.round(median(day.variability) * 10) / 10 : null,
        sleepMinutes: day.sleepMinutes || null,
        restingHr: day.resting.length > 0 ? Math.min(...day.resting) : null,
      }));
  } catch {
    return [];
  }
}
