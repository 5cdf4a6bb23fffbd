/*
 * Gives the demo athletes two things to start from: points up to yesterday that put them partway
 * into their level, and a seat in last week's league with its result.
 */
import { addDays, mondayOf } from '../../clock';
import type { Data } from '../../data';
import { personNamed } from '../people/records';
import type { Tier } from './board';
import { earlierXp } from './levels';
import { resultOf, seats } from './seats';
import { xpToReach } from './xp';

/** Whoever looks in for the first time finds last week's result, and is on the way to the next level. */
const DEMO_ATHLETES: { username: string; tier: Tier; xpInLevel: number }[] = [
  { username: 'ana', tier: 'ridge', xpInLevel: 780 },
  { username: 'ben', tier: 'ridge', xpInLevel: 560 },
  { username: 'coach', tier: 'summit', xpInLevel: 1900 },
];

export function seedLeagues(data: Data, today: string): void {
  const table = data.table(seats);
  for (const { tier, username, xpInLevel } of DEMO_ATHLETES) {
    const { id: personId, level } = personNamed(data, username);
    // Dated yesterday, so what they train from today on is added to it.
    data.table(earlierXp).insert({ personId, day: addDays(today, -1), xp: xpToReach(level) + xpInLevel });
    const week = addDays(mondayOf(today), -7);
    table.insert({ personId, week, tier, group: 0, result: null, isResultSeen: false });
  }
  // Only once all seats are in: ana and ben share a league, and a result ranks everyone seated
  // there.
  for (const seat of table.all()) table.update(seat.id, { result: resultOf(data, seat) });
}
