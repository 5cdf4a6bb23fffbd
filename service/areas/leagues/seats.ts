import { addDays, mondayOf } from '../../clock';
import type { Data } from '../../data';
import { people, type Person } from '../people/records';
import { defineTable } from '../../table';
import { distanceOf, nextTier, rankByXp, TIERS, zoneOf, type Place, type Tier } from './board';
import { isNobodysAccount } from './habits';
import { tellOfPromotion } from './news';
import { trainingsOf } from './trainings';
import { xpByDay, xpOf } from './xp';

/** How a week ended for somebody. */
export interface WeekResult {
  outcome: 'promoted' | 'demoted' | 'stayed';
  rank: number;
  tier: Tier;
  newTier: Tier;
  xp: number;
  km: number;
  activeDays: number;
}

/** Somebody's place in one of the week's leagues. Whoever shares week, tier and group is in the same one. */
export interface Seat {
  id: string;
  personId: number;
  /** Its Monday. */
  week: string;
  tier: Tier;
  group: number;
  /** Null until the person has come to a later week. */
  result: WeekResult | null;
  isResultSeen: boolean;
}

export const seats = defineTable<Seat>('leagueSeats', String);

const LEAGUE_SIZE = 30;

const seatsOf = (data: Data, personId: number) => data.table(seats).filter((seat) => seat.personId === personId);

/** Where there are fewer accounts than a league has seats, people of the demo community take the others. */
function membersOf(data: Data, { group, tier, week }: Seat): Person[] {
  const members = data
    .table(seats)
    .filter((seat) => seat.week === week && seat.tier === tier && seat.group === group)
    .flatMap(({ personId }) => data.table(people).get(personId) ?? []);
  const others = data.table(people).filter(isNobodysAccount);
  return [...members, ...others.slice(0, Math.max(0, LEAGUE_SIZE - members.length))];
}

/**
 * The seat's whole league, the first one first. The same people fill all leagues: the higher one is, the more of the best
 * of them are in it, so that each leads one at most.
 */
export function leagueOf(data: Data, seat: Seat, today: string): Place[] {
  const ranked = rankByXp(data, membersOf(data, seat), seat.week, today);
  const best = ranked.filter(({ person }) => isNobodysAccount(person));
  const elsewhere = best.slice(0, TIERS.length - 1 - TIERS.indexOf(seat.tier));
  return ranked.filter((place) => !elsewhere.includes(place)).map((place, index) => ({ ...place, rank: index + 1 }));
}

export function resultOf(data: Data, seat: Seat): WeekResult {
  const { personId, tier, week } = seat;
  const league = leagueOf(data, seat, addDays(week, 6));
  const own = league.find(({ person }) => person.id === personId)!;
  const zone = zoneOf(tier, own, league.length);
  return {
    ...(
      {
        promotion: { outcome: 'promoted', newTier: nextTier(tier, 1) },
        demotion: { outcome: 'demoted', newTier: nextTier(tier, -1) },
        safe: { outcome: 'stayed', newTier: tier },
      } as const
    )[zone],
    rank: own.rank,
    tier,
    xp: own.xp,
    km: distanceOf(own.trainings).km,
    activeDays: xpByDay(own.trainings).size,
  };
}

/** The first league of the week and tier that has room. */
function openGroup(data: Data, week: string, tier: Tier): number {
  const taken: number[] = [];
  for (const seat of data.table(seats).all()) {
    if (seat.week === week && seat.tier === tier) taken[seat.group] = (taken[seat.group] ?? 0) + 1;
  }
  const open = Array.from(taken).findIndex((count = 0) => count < LEAGUE_SIZE);
  return open < 0 ? taken.length : open;
}

/**
 * Where somebody stands on the day `today`. Once a week is over their result is drawn up, and they take a seat in the
 * new week if they trained in it or in the one before.
 */
export function standingOn(data: Data, person: Person, today: string): { tier: Tier; seat?: Seat; last?: Seat } {
  const table = data.table(seats);
  const week = mondayOf(today);
  const own = seatsOf(data, person.id).sort((a, b) => a.week.localeCompare(b.week));
  const last = own.findLast((seat) => seat.week < week);
  if (last && !last.result) {
    const result = resultOf(data, last);
    table.update(last.id, { result });
    for (const seat of own) if (seat.week < last.week) table.remove(seat.id);
    if (result.outcome === 'promoted') tellOfPromotion(data, person, result.newTier);
  }
  const tier = last?.result?.newTier ?? 'dawn';

  const known = own.find((seat) => seat.week === week);
  if (known) return { tier: known.tier, seat: known, last };
  const recent = trainingsOf(data, [person], addDays(week, -7), today).get(person.id)!;
  if (xpOf(recent) === 0) return { tier, last };
  const group = openGroup(data, week, tier);
  const seat = table.insert({ personId: person.id, week, tier, group, result: null, isResultSeen: false });
  return { tier, seat, last };
}

/** Last week's result, until the person has seen it. */
export function newsOfLastWeek(last: Seat | undefined, today: string): WeekResult | undefined {
  const isNews = last !== undefined && !last.isResultSeen && last.week === addDays(mondayOf(today), -7);
  return isNews ? (last.result ?? undefined) : undefined;
}

export function markResultsSeen(data: Data, person: Person, today: string): void {
  for (const { id, week } of seatsOf(data, person.id)) {
    if (week < mondayOf(today)) data.table(seats).update(id, { isResultSeen: true });
  }
}
