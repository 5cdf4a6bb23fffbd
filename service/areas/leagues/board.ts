import type { Data } from '../../data';
import { addDays } from '../../clock';
import type { Person } from '../people/records';
import { trainingsOf } from './trainings';
import { xpOf, type Training } from './xp';

/** From the lowest to the highest. */
export const TIERS = ['dawn', 'ridge', 'summit', 'zenith', 'horizon'] as const;
export type Tier = (typeof TIERS)[number];
export type Zone = 'promotion' | 'safe' | 'demotion';

/** The tier above, or with -1 the one below; the last one on either side is its own neighbour. */
export const nextTier = (tier: Tier, step: 1 | -1): Tier => TIERS[TIERS.indexOf(tier) + step] ?? tier;

/** One sixth of a league moves up and one sixth down. Nobody moves up without having done something. */
export function zoneOf(tier: Tier, { rank, xp }: { rank: number; xp: number }, size: number): Zone {
  const moving = Math.floor(size / 6);
  if (rank <= moving && xp > 0 && nextTier(tier, 1) !== tier) return 'promotion';
  return rank > size - moving && nextTier(tier, -1) !== tier ? 'demotion' : 'safe';
}

export interface Place {
  rank: number;
  person: Person;
  xp: number;
  trainings: Training[];
}

/** These people by what they have earned in the week that begins on `monday`, as it stands on the day `today`. */
export function rankByXp(data: Data, persons: readonly Person[], monday: string, today: string): Place[] {
  const sunday = addDays(monday, 6);
  const trained = trainingsOf(data, persons, monday, today < sunday ? today : sunday);
  return persons
    .map((person) => ({ person, trainings: trained.get(person.id)!, xp: xpOf(trained.get(person.id)!) }))
    .sort((a, b) => b.xp - a.xp || a.person.id - b.person.id)
    .map((place, index) => ({ ...place, rank: index + 1 }));
}

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
const toKm = (trainings: Training[]) => Math.round(10 * sum(trainings.map(({ runKm }) => runKm))) / 10;

/** How far somebody ran. */
export function distanceOf(trainings: Training[]) {
  const ran = trainings.filter(({ isPossible, runKm }) => isPossible && runKm > 0);
  return { km: toKm(ran), verifiedKm: toKm(ran.filter(({ isSelfReported }) => !isSelfReported)), runs: ran.length };
}
