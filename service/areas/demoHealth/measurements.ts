import { daysBetween, weekdayOf } from '../../clock';
import { randomFrom } from '../../random';
import type { Person } from '../people/records';
import { demoRun, type DemoRun, type Outing } from '../running/demo/oneRun';
import type { Night } from '../wellness/records';
import type { DemoWatch } from './watches';

type Worn = Pick<DemoWatch, 'personId' | 'wornSince' | 'recordsSince' | 'forgottenOn'>;

/** The same numbers at every look, so that nothing but the first day has to be stored. */
function chanceOn({ personId, wornSince }: Worn, day: string, of: number): () => number {
  return randomFrom(personId * 1_000_003 + of * 7919 + daysBetween(wornSince ?? day, day));
}

const NIGHTS = 1;
const WEIGHTS = 2;
const STEPS = 3;
const OUTINGS = 4;
/** Around 0, mostly near it. */
const wobble = (random: () => number) => random() + random() - 1;

/** Whoever sleeps badly shows it in the heart, too. */
export function nightOn(watch: Worn, date: string): Night {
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

/** Slowly towards what the profile says, which most people weigh only on some mornings. */
export function weightOn(watch: Worn, { weightKg }: Person, date: string): number | null {
  const random = chanceOn(watch, date, WEIGHTS);
  const { forgottenOn, recordsSince, wornSince } = watch;
  if (!wornSince || date === forgottenOn) return null;
  const isEager = forgottenOn !== null && date > forgottenOn;
  if (!isEager && random() < 0.25) return null;
  const daysLeft = Math.max(0, daysBetween(date, recordsSince));
  return Math.round(((weightKg ?? 72) + 0.022 * daysLeft + 0.5 * wobble(random)) * 10) / 10;
}

/** In each hour from 7 to 22. */
export function stepsOn(watch: Worn, date: string): number[] {
  const random = chanceOn(watch, date, STEPS);
  return Array.from({ length: 16 }, (_, hour) => {
    const isOnTheWay = hour === 1 || hour === 5 || hour === 10;
    return Math.round((isOnTheWay ? 1300 : 350) * (0.4 + 1.2 * random()));
  });
}

/** A run on some mornings, a longer one on Sundays, and a walk now and then. */
export function outingOn(watch: Worn, date: string): DemoRun | null {
  const random = chanceOn(watch, date, OUTINGS);
  const weekday = weekdayOf(date);
  const outing: Pick<Outing, 'date' | 'by' | 'maxHr'> = { date, by: 'gps', maxHr: 188 };
  const isFirst = date === watch.recordsSince;
  if (!watch.wornSince || date < watch.recordsSince) return null;
  if (isFirst || weekday === 2 || weekday === 5) {
    return demoRun({ ...outing, runType: 'walk', km: 2 + random(), paceSPerKm: 630 }, random);
  }
  if (weekday !== 1 && weekday !== 3 && weekday !== 6) return null;
  const isLong = weekday === 6;
  const km = (isLong ? 9 : 5) + 2 * random();
  return demoRun({ ...outing, runType: isLong ? 'long' : 'easy', km, paceSPerKm: 365 + 20 * random() }, random);
}
