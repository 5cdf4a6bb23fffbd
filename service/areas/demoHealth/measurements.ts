import { daysBetween, weekdayOf } from '../../clock';
import { randomFrom } from '../../random';
import { demoRun, type DemoRun } from '../running/demo/oneRun';
import type { Night } from '../wellness/records';
import type { DemoWatch } from './records';

/** The same numbers at every look, so that nothing that was measured has to be stored. */
function chanceOn({ personId, wornSince }: DemoWatch, day: string, of: number): () => number {
  return randomFrom(personId * 1_000_003 + of * 7919 + daysBetween(wornSince ?? day, day));
}

const NIGHTS = 1;
const WEIGHTS = 2;
const STEPS = 3;
const OUTINGS = 4;
/** Around 0, mostly near it. */
const wobble = (random: () => number) => random() + random() - 1;

/** Whoever sleeps badly shows it in the heart, too. */
export function nightOn(watch: DemoWatch, date: string): Night {
  const random = chanceOn(watch, date, NIGHTS);
  const { personId } = watch;
  const sleepMinutes = Math.round(447 + 55 * wobble(random) - (random() < 0.08 ? 90 : 0));
  const strain = (447 - sleepMinutes) / 60 + 0.8 * wobble(random);
  return {
    date,
    hrvRmssdMs: Math.round((50 + (personId % 5) * 4) * Math.exp(-0.07 * strain + 0.1 * wobble(random)) * 10) / 10,
    restingHr: Math.round(50 + (personId % 7) + 1.2 * strain),
    sleepMinutes,
  };
}

/** A little less each week; null on a morning without a look at the scale. */
export function weightOn(watch: DemoWatch, date: string): number | null {
  const random = chanceOn(watch, date, WEIGHTS);
  const { lastMissedOn, outingsSince, weightKg } = watch;
  const isMissed = lastMissedOn && date >= lastMissedOn ? date === lastMissedOn : random() < 0.25;
  if (isMissed || weightKg === null) return null;
  const daysToGo = Math.max(0, daysBetween(date, outingsSince));
  return Math.round((weightKg + 0.022 * daysToGo + 0.5 * wobble(random)) * 10) / 10;
}

/** In each hour from 7 to 22. */
export function stepsOn(watch: DemoWatch, date: string): number[] {
  const random = chanceOn(watch, date, STEPS);
  return Array.from({ length: 16 }, (_, hour) => {
    const isOnTheWay = hour === 1 || hour === 5 || hour === 10;
    return Math.round((isOnTheWay ? 1300 : 350) * (0.4 + 1.2 * random()));
  });
}

const [TUESDAY, WEDNESDAY, THURSDAY, SATURDAY, SUNDAY] = [1, 2, 3, 5, 6];

/** Three runs a week and two walks. The first day has a walk, so that there is always something new to read. */
export function outingOn(watch: DemoWatch, date: string): DemoRun | null {
  if (date < watch.outingsSince) return null;
  const random = chanceOn(watch, date, OUTINGS);
  const outing = { date, by: 'gps', maxHr: 188 } as const;
  const weekday = date === watch.outingsSince ? WEDNESDAY : weekdayOf(date);
  if (weekday === WEDNESDAY || weekday === SATURDAY) {
    return demoRun({ ...outing, runType: 'walk', km: 2 + random(), paceSPerKm: 630 }, random);
  }
  const paceSPerKm = 365 + 20 * random();
  if (weekday === SUNDAY) return demoRun({ ...outing, runType: 'long', km: 9 + 2 * random(), paceSPerKm }, random);
  const isRun = weekday === TUESDAY || weekday === THURSDAY;
  return isRun ? demoRun({ ...outing, runType: 'easy', km: 5 + 2 * random(), paceSPerKm }, random) : null;
}
