/*
 * Checks how raw sleep, heart rate variability and resting pulse become one entry a day, with a
 * played phone behind the real fetchRecentWellness. The clock is set to noon, so that "today" and
 * the cut through the oldest day are the same in every run.
 */
import { addDaysIso, localToday } from '@/core/localDate';
import { playPhone } from '@/testing/playPhone';
import { startOver } from '@/testing/startOver';

import { fetchRecentWellness } from './wellness';

// Not in a night in which the clocks change.
jest.useFakeTimers({ now: new Date(2026, 4, 12, 12), doNotFake: ['setTimeout', 'nextTick', 'queueMicrotask'] });
beforeEach(() => startOver());

const today = localToday();
const yesterday = addDaysIso(today, -1);
/**
 * Without a zone in the text the time is read as local, then handed over in UTC.
 */
const at = (date: string, time: string) => new Date(`${date}T${time}`).toISOString();
const slept = (from: string, to: string) => ({ startTime: from, endTime: to });

it('counts the time once that two apps have written down, for the day on which the night ended', async () => {
  playPhone({
    records: {
      SleepSession: [
        slept(at(addDaysIso(today, -2), '22:30:00'), at(yesterday, '06:30:00')),
        slept(at(addDaysIso(today, -2), '23:00:00'), at(yesterday, '07:00:00')),
        slept(at(yesterday, '13:00:00'), at(yesterday, '13:20:00')),
        slept(at(yesterday, '15:00:00'), at(yesterday, '15:09:00')),
      ],
      HeartRateVariabilityRmssd: [40, 70, 50, 60, 0, 400].map((ms, index) => ({
        time: at(yesterday, `0${index}:00:00`),
        heartRateVariabilityMillis: ms,
      })),
      RestingHeartRate: [52, 49, 12].map((beatsPerMinute) => ({ time: at(yesterday, '06:00:00'), beatsPerMinute })),
    },
  });
  // The two long spans join to 22:30 until 07:00, which is 510 minutes; the nap adds 20 and the
  // nine minutes are too short to count. Of the variability 0 and 400 drop out, and the median of
  // 40, 50, 60 and 70 is 55. A pulse of 12 is dropped, so 49 is the lowest.
  expect(await fetchRecentWellness(30)).toEqual([
    { date: yesterday, hrvRmssdMs: 55, sleepMinutes: 8 * 60 + 30 + 20, restingHr: 49 },
  ]);
});

it('finds every night of a watch that measures all the time, and leaves out the day that is cut', async () => {
  // One reading every ten minutes for 95 days, more days than are asked for.
  const readings = Array.from({ length: 95 * 24 * 6 }, (_, index) => ({
    time: new Date(Date.now() - index * 10 * 60_000).toISOString(),
    heartRateVariabilityMillis: 50,
  }));
  playPhone({ records: { HeartRateVariabilityRmssd: readings } });
  const days = await fetchRecentWellness(90);
  // The reading range starts at noon 90 days ago, so that day is only half known and the next one
  // comes first.
  expect(days[0]!.date).toBe(addDaysIso(today, -89));
  expect(days).toHaveLength(90);
});

it('leaves a night with the day on which the sleeper woke, wherever the phone is now', async () => {
  // Thirteen hours ahead of UTC it was seven in the morning of the next day.
  const zone = { id: '+13:00', totalSeconds: 13 * 3600 };
  const woke = `${addDaysIso(today, -3)}T18:00:00Z`;
  playPhone({
    records: {
      SleepSession: [{ ...slept(`${addDaysIso(today, -3)}T10:00:00Z`, woke), endZoneOffset: zone }],
      HeartRateVariabilityRmssd: [{ time: woke, zoneOffset: zone, heartRateVariabilityMillis: 50 }],
      RestingHeartRate: [{ time: woke, zoneOffset: zone, beatsPerMinute: 50 }],
    },
  });
  // From 10:00 to 18:00 UTC is 480 minutes, and all three types must land on the same later date.
  expect(await fetchRecentWellness(30)).toEqual([
    { date: addDaysIso(today, -2), hrvRmssdMs: 50, sleepMinutes: 480, restingHr: 50 },
  ]);
});
