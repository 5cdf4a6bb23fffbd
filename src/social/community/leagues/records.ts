import { getFullUrl } from '@/core/api/address';
import { read } from '@/core/api/fields';
import { extractResults } from '@/core/api/paging';

export type LeagueTier = 'dawn' | 'ridge' | 'summit' | 'zenith' | 'horizon';
/** What the week will bring to whoever ends it there. */
export type LeagueZone = 'promotion' | 'safe' | 'demotion';

/** A level for all that somebody has ever done. It never falls. */
export interface LevelInfo {
  level: number;
  /** Gathered within this level, of what it takes in all. */
  levelXp: number;
  levelXpNeeded: number;
}

export interface LeagueSeat {
  /** From 1. */
  rank: number;
  zone: LeagueZone;
  /** Of this week. */
  xp: number;
}

interface Athlete {
  username: string;
  /** Absolute, or empty. */
  avatarUrl: string;
  level: number;
  isMe: boolean;
}

export type LeagueStanding = Athlete & LeagueSeat;

export interface RunnerStanding extends Athlete {
  rank: number;
  km: number;
  /** What a watch or a phone has measured of it. */
  verifiedKm: number;
  runs: number;
}

export interface XpToday {
  /** What counts: never more than `cap`. */
  xp: number;
  cap: number;
  consistencyBonus: number;
  /** What somebody did. It is flagged when no human can have done it. */
  entries: readonly { source: string; xp: number; flagged: boolean }[];
}

/** Last week's result. */
export interface LeagueCeremony {
  /** "promoted", "demoted", or anything else for those who stay. */
  outcome: string;
  rank: number;
  tier: LeagueTier;
  newTier: LeagueTier;
  xp: number;
  km: number;
  activeDays: number;
}

export interface LeagueBoard {
  tier: LeagueTier;
  /** Epoch milliseconds; null for a board that an earlier version of the app has kept. */
  resetsAt: number | null;
  level: LevelInfo;
  today: XpToday;
  /** Null before this week's first training. */
  me: LeagueSeat | null;
  /** The whole league, the first one first. */
  standings: readonly LeagueStanding[];
  /** Comes with every answer until the server hears that it was seen. */
  ceremony?: LeagueCeremony;
}

export function normalizeLevel(answer: unknown): LevelInfo {
  const { number } = read(answer);
  return { level: number('level'), levelXp: number('levelXp'), levelXpNeeded: number('levelXpNeeded') };
}

function athleteOf(answer: object): Athlete & { rank: number } {
  const { text, number, flag } = read(answer);
  return {
    username: text('username'),
    avatarUrl: getFullUrl(text('avatarUrl')) ?? '',
    level: number('level'),
    isMe: flag('isMe'),
    rank: number('rank'),
  };
}

const seatOf = (answer: object): LeagueSeat => {
  const { text, number } = read(answer);
  return { rank: number('rank'), zone: (text('zone') || 'safe') as LeagueZone, xp: number('xp') };
};

const standingOf = (answer: object): LeagueStanding => ({ ...athleteOf(answer), ...seatOf(answer) });

function runnerOf(answer: object): RunnerStanding {
  const { number } = read(answer);
  return { ...athleteOf(answer), km: number('km'), verifiedKm: number('verifiedKm'), runs: number('runs') };
}

/** They come bare, or as a page of a list. */
function standingsIn<Standing>(answer: unknown, toStanding: (one: object) => Standing): Standing[] {
  const listed = read(answer).value('standings') ?? extractResults(answer);
  return read({ listed }).list('listed', toStanding);
}
export const normalizeFriends = (answer: unknown) => standingsIn(answer, standingOf);
export const normalizeRunners = (answer: unknown) => standingsIn(answer, runnerOf);

function todayOf(answer: unknown): XpToday {
  const { number, list } = read(answer);
  return {
    xp: number('xp'),
    cap: number('cap'),
    consistencyBonus: number('consistencyBonus'),
    entries: list('entries', (entry) => {
      const about = read(entry);
      return { source: about.text('source'), xp: about.number('xp'), flagged: about.flag('flagged') };
    }),
  };
}

function ceremonyOf(answer: object): LeagueCeremony {
  const { text, number } = read(answer);
  return {
    outcome: text('outcome'),
    rank: number('rank'),
    tier: text('tier') as LeagueTier,
    newTier: text('newTier') as LeagueTier,
    xp: number('xp'),
    km: number('km'),
    activeDays: number('activeDays'),
  };
}

export function normalizeBoard(answer: unknown): LeagueBoard {
  const { value, text, number } = read(answer);
  const me = value('me');
  const ceremony = value('ceremony');
  return {
    tier: text('tier') as LeagueTier,
    resetsAt: number('resetsAt', null),
    level: normalizeLevel(value('level')),
    today: todayOf(value('today')),
    me: me ? seatOf(me) : null,
    standings: standingsIn(answer, standingOf),
    ceremony: ceremony ? ceremonyOf(ceremony) : undefined,
  };
}
