import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { keep, readKept } from '@/core/cache/readThrough';
import { eachOf } from '@/core/api/paging';

import { liveSessionFrom, sessionFrom, type LiveSession } from '../sessionRecords';
import { livePath } from './sessionPaths';
import { sources } from './sources';

const keyOf = (sessionId: string) => cacheKeyForRequest(livePath(sessionId));

/** For the next start without reception. */
export const keepLive = (sessionId: string, session: LiveSession | null): void =>
  keep(keyOf(sessionId), session, CACHE_TTL.day);

const roles = { coachSessions: 'coach', mySessions: 'client' } as const;

/**
 * As it was last followed on this phone, or else as the schedule has it, which may have been planned further before it
 * began. Null for one that the phone doesn't know.
 */
export async function readLive(sessionId: string): Promise<LiveSession | null> {
  const live = await readKept<object | null>(keyOf(sessionId));
  const followed = live?.value ? liveSessionFrom(live.value) : null;
  if (followed && followed.status !== 'upcoming') return followed;
  const followedAt = followed ? live!.updatedAt : 0;
  for (const name of ['coachSessions', 'mySessions'] as const) {
    const kept = await readKept<unknown>(cacheKeyForRequest(sources[name].path));
    const planned = eachOf(kept?.value, sessionFrom).find(({ id }) => id === sessionId);
    if (planned && kept!.updatedAt >= followedAt) return liveSessionFrom({ ...planned, viewerRole: roles[name] });
  }
  return followed;
}

/** After a write, whether or not somebody still follows the session. */
export async function changeKeptLive(sessionId: string, change: (session: LiveSession) => LiveSession | null) {
  const live = await readKept<object | null>(keyOf(sessionId));
  if (live?.value) keepLive(sessionId, change(liveSessionFrom(live.value)));
}
