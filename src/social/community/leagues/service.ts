import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { cachedFetch, keep } from '@/core/cache/readThrough';
import { client } from '@/core/client';
import { localToday } from '@/core/localDate';

import type { LeagueBoard, LeagueStanding, LevelInfo, RunnerStanding } from './records';

/** The board knows when its week ends, however long the device has kept it. */
export type TimedBoard = LeagueBoard & {
  /** Epoch milliseconds. */
  resetsAt: number;
};

const MY_LEAGUE = '/api/leagues/me/';

/** A week is over when the person's own day says so. */
const ask = async <Answer>(path: string, params: Record<string, string | number> = { date: localToday() }) =>
  (await client.get<Answer>(path, { params })).data;

async function fetchOrKept<Answer>(
  path: string,
  fetcher = () => ask<Answer>(path),
  ttlMs: number = CACHE_TTL.medium,
): Promise<Answer> {
  return (await cachedFetch({ key: cacheKeyForRequest(path), fetcher, ttlMs })).value;
}

/** All of them give the fresh answer, or what the device has kept of it; they reject where there is neither. */
export const fetchMyLeague = () =>
  fetchOrKept<TimedBoard>(MY_LEAGUE, async () => {
    const board = await ask<LeagueBoard>(MY_LEAGUE);
    return { ...board, resetsAt: Date.now() + board.week.secondsRemaining * 1000 };
  });
export const fetchFriendsBoard = () => fetchOrKept<{ standings: readonly LeagueStanding[] }>('/api/leagues/friends/');
export const fetchRunnersBoard = () => fetchOrKept<{ standings: readonly RunnerStanding[] }>('/api/leagues/runners/');
export const fetchMyLevel = () =>
  fetchOrKept('/api/leagues/level/', () => ask<LevelInfo>('/api/leagues/level/', {}), CACHE_TTL.long);

/** What the device gives without a connection from now on. */
export const keepMyLeague = (board: TimedBoard) => keep(cacheKeyForRequest(MY_LEAGUE), board, CACHE_TTL.medium);

/** Last week's result was seen. */
export async function ackCeremony(): Promise<void> {
  await client.post('/api/leagues/ceremony/ack/', { client_date: localToday() });
}
