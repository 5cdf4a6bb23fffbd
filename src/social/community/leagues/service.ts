import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { cachedFetch, keep } from '@/core/cache/readThrough';
import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import { localToday } from '@/core/localDate';

import { normalizeBoard, normalizeFriends, normalizeLevel, normalizeRunners, type LeagueBoard } from './records';

const MY_LEAGUE = '/api/leagues/me/';

/** A week is over when the person's own day says so. */
const ask = async (path: string, params: Record<string, string> = { date: localToday() }) =>
  (await client.get<unknown>(path, { params })).data;

async function fetchOrKept<Answer>(
  path: string,
  normalize: (answer: unknown) => Answer,
  fetcher: () => Promise<unknown> = () => ask(path),
  ttlMs: number = CACHE_TTL.medium,
): Promise<Answer> {
  return normalize((await cachedFetch({ key: cacheKeyForRequest(path), fetcher, ttlMs })).value);
}

/** The board knows when its week ends, however long the device keeps it. */
async function askForBoard(): Promise<object> {
  const board = await ask(MY_LEAGUE);
  const secondsLeft = read(read(board).value('week')).number('secondsRemaining', null);
  return { ...Object(board), resetsAt: secondsLeft === null ? null : Date.now() + secondsLeft * 1000 };
}

/** All of them give the fresh answer, or what the device has kept of it; they reject where there is neither. */
export const fetchMyLeague = () => fetchOrKept(MY_LEAGUE, normalizeBoard, askForBoard);
export const fetchFriendsBoard = () => fetchOrKept('/api/leagues/friends/', normalizeFriends);
export const fetchRunnersBoard = () => fetchOrKept('/api/leagues/runners/', normalizeRunners);
export const fetchMyLevel = () =>
  fetchOrKept('/api/leagues/level/', normalizeLevel, () => ask('/api/leagues/level/', {}), CACHE_TTL.long);

/** What the device gives without a connection from now on. */
export const keepMyLeague = (board: LeagueBoard) => keep(cacheKeyForRequest(MY_LEAGUE), board, CACHE_TTL.medium);

/** Last week's result was seen. */
export async function ackCeremony(): Promise<void> {
  await client.post('/api/leagues/ceremony/ack/', { client_date: localToday() });
}
