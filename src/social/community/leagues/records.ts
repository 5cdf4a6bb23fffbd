/** The league's answers, used as the server sends them. */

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
  week: { secondsRemaining: number };
  level: LevelInfo;
  today: XpToday;
  /** Null before this week's first training. */
  me: LeagueSeat | null;
  /** The whole league, the first one first. */
  standings: readonly LeagueStanding[];
  /** Comes with every answer until the server hears that it was seen. */
  ceremony?: LeagueCeremony;
}
