import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { changeKept as changeKeptAnswer } from '@/core/cache/readThrough';
import { isForeignAnswer } from '@/core/api/apiRequest';
import { ApiRequestError, client } from '@/core/api/client';
import { eachOf } from '@/core/api/paging';

import { activePlanFrom, planFrom, trainerNoteFrom } from '../planRecords';
import { clientLinkFrom, coachLinkFrom, coachProfileFrom } from '../records';
import { sessionFrom } from '../sessionRecords';
import { isEarlier, joinSessions, recentSince } from './recentSessions';
import { LATEST_PAST, MY_SESSIONS_PATH, SESSIONS_PATH } from './sessionPaths';
import type { CoachingAnswers } from './types';

/** What a write changes; what is about the same thing waits for it. */
export type Subject = 'profile' | 'links' | 'plans' | 'sessions';

interface Source<Value> {
  path: string;
  subject: Subject;
  /** They only make the answer smaller. */
  params?(): Record<string, number | string>;
  /** Somebody may have none, and the server may say so by refusing. */
  isOptional?: boolean;
  /** Also reads what it gave before: that is what the device keeps after a write. */
  from(answer: unknown): Value;
  /** With what is known and the answer leaves out. */
  complete?(value: Value, known: Value): Value;
}

/** Refusals that speak of the moment, and not of what was asked for. */
const PASSING = [401, 408, 425, 429];
const isRefused = (error: unknown) => {
  const status = error instanceof ApiRequestError ? (error.response?.status ?? 0) : 0;
  return status >= 400 && status < 500 && !PASSING.includes(status) && !isForeignAnswer(error);
};
/** For what somebody waits for with a spinner before them. The next try of a create is known by its key. */
export const PATIENCE = { timeout: 15_000 };

const listOf =
  <Item>(toItem: (record: object) => Item) =>
  (answer: unknown) =>
    eachOf(answer, toItem);

/** Where each part of the state comes from. */
export const sources: { [Name in keyof CoachingAnswers]: Source<CoachingAnswers[Name]> } = {
  myCoachProfile: {
    path: '/api/coaching/profile/',
    subject: 'profile',
    isOptional: true,
    from: (answer) => (answer ? coachProfileFrom(answer) : null),
  },
  clients: { path: '/api/coaching/clients/', subject: 'links', from: listOf(clientLinkFrom) },
  myCoaches: { path: '/api/coaching/coaches/', subject: 'links', from: listOf(coachLinkFrom) },
  myPlans: {
    path: '/api/coaching/plans/',
    subject: 'plans',
    from: listOf(planFrom),
    // The list may say nothing of their days, which have an address of their own and only become more.
    complete: (plans, known) =>
      plans.map((plan) =>
        plan.days.length > 0 ? plan : { ...plan, days: known.find(({ id }) => id === plan.id)?.days ?? [] },
      ),
  },
  activePlan: { path: '/api/coaching/my-plan/', subject: 'plans', isOptional: true, from: activePlanFrom },
  myCoachNotes: { path: '/api/coaching/my-notes/', subject: 'links', from: listOf(trainerNoteFrom) },
  coachSessions: {
    path: SESSIONS_PATH,
    subject: 'sessions',
    params: () => ({ from: recentSince() }),
    from: listOf(sessionFrom),
    complete: (recent, known) => joinSessions(known.filter(isEarlier), recent),
  },
  mySessions: {
    path: MY_SESSIONS_PATH,
    subject: 'sessions',
    params: () => ({ past: LATEST_PAST }),
    from: listOf(sessionFrom),
  },
};

export type Question = Pick<Source<unknown>, 'path' | 'params' | 'isOptional'>;

export async function ask({ path, params, isOptional }: Question): Promise<unknown> {
  try {
    return (await client.get(path, { params: params?.() })).data;
  } catch (error) {
    if (!isRefused(error)) throw error;
    // A server may not know them, or write its days in another way.
    if (params) return ask({ path, isOptional });
    if (isOptional) return null;
    throw error;
  }
}

/** After a write: without reception the next start shows what the device keeps. */
export async function changeKept<Name extends keyof CoachingAnswers>(
  name: Name,
  change: (value: CoachingAnswers[Name]) => CoachingAnswers[Name],
): Promise<void> {
  const { path, from } = sources[name];
  await changeKeptAnswer<unknown>(cacheKeyForRequest(path), (kept) => change(from(kept)), CACHE_TTL.medium);
}
