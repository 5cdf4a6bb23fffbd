/*
 * Derives a card's layout, accent and texts from its post, without state or side effects.
 * `layoutOf` decides first: the accent and the day of the run depend on its answer. The other
 * functions work around gaps in the data, such as absent names, likers or labels.
 */
import { PR_KIND_LABEL } from '@/running/format';
import type { RunSummary } from '@/running/records';
import { runTypeAccent } from '@/running/runTypeAccent';
import { color } from '@/shell/theme';
import type { Ink } from '@/shell/widgets/look/ink';

import type { ActivityPostCard } from '../records';
import { fmtRunDate, postedLabel } from './dates';

type Post = ActivityPostCard;

export function layoutOf({ kind, runId }: Pick<Post, 'kind' | 'runId'>): 'achievement' | 'text' | 'run' {
  if (kind === 'achievement') return 'achievement';
  // A post without a run is laid out as text whatever its kind, and `?? null` lets undefined count
  // as null.
  return kind === 'text' || (runId ?? null) === null ? 'text' : 'run';
}

export const accentOf = (post: Post): Ink =>
  (layoutOf(post) === 'run' ? runTypeAccent(post.runType) : color.accent) as Ink;

export const displayName = ({ firstName, lastName, username }: Pick<Post, 'firstName' | 'lastName' | 'username'>) =>
  [firstName, lastName].filter(Boolean).join(' ') || username;

const RUN_TAG: Record<string, string> = {
  easy: 'EASY',
  tempo: 'TEMPO',
  interval: 'INTERVALS',
  long: 'LONG RUN',
  race: 'RACE',
  walk: 'WALK',
};
export const runTag = (runType: string) => RUN_TAG[runType] ?? 'RUN';

export function whenOf(post: Post): string {
  // Only the run layout has a day. Empty parts are filtered out, so no separator is left over
  // beside a missing one.
  const day = layoutOf(post) === 'run' ? fmtRunDate(post.runDate) : '';
  return [day, postedLabel(post.createdAt)].filter(Boolean).join(' · ');
}

const HILLY_M_PER_KM = 19;
/**
 * Without the distance check, 5 m over 0 km would divide to Infinity and count as hilly.
 */
export const isHilly = ({ distanceKm, elevationGainM }: Pick<Post, 'distanceKm' | 'elevationGainM'>) =>
  distanceKm > 0 && elevationGainM / distanceKm > HILLY_M_PER_KM;

/** "Ana and 4 others"; null where nobody is known who gave kudos. */
export function facepileText({ likers, likeCount }: Pick<Post, 'likers' | 'likeCount'>): string | null {
  // Each liker goes by first name, or by username where that is empty.
  const [first, second] = (likers ?? []).map(({ firstName, username }) => firstName || username);
  if (!likeCount || !first) return null;
  if (likeCount === 1) return first;
  if (likeCount === 2 && second) return `${first} and ${second}`;
  // Everybody but the first is counted, even when a second name is known: 5 kudos give "4 others".
  const others = likeCount - 1;
  return `${first} and ${others} other${others > 1 ? 's' : ''}`;
}

/**
 * The cast allows a lookup by any string; an unknown kind gives undefined, which `prText` handles.
 */
const labelOf = (kind: string) => (PR_KIND_LABEL as Record<string, string>)[kind];

/** The records that a run has set: as its post says, or as the viewer's own records have it. */
export function prText({ prKinds, runId }: Pick<Post, 'prKinds' | 'runId'>, summary: RunSummary | null): string {
  if (prKinds.length > 0) return prKinds.map((kind) => labelOf(kind) ?? kind).join(' · ');
  if (!runId) return '';
  // Ids are compared as strings, so 7 and "7" are the same run.
  const own = summary?.personalRecords.filter((record) => String(record.runId) === String(runId)) ?? [];
  // Unlike the post's own kinds above, a kind without a label is left out here.
  return own.flatMap(({ kind }) => labelOf(kind) ?? []).join(' · ');
}

export function achievementTexts({ meta }: Pick<Post, 'meta'>): { title: string; line: string } {
  if (meta?.type === 'promotion') {
    const tier = meta.tier ?? '';
    return {
      title: `Promoted to ${tier.charAt(0).toUpperCase()}${tier.slice(1)} League`,
      line: 'Weekly league result — earned with consistency',
    };
  }
  // Anything but a promotion is told as a level, with "?" where none is given.
  return { title: `Reached Level ${meta?.level ?? '?'}`, line: 'Lifetime XP only ever goes up' };
}
