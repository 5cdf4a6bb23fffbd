import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import type { OutboxHandler } from '@/core/queue/records';

/** How the viewer stands to somebody: a request to a private account waits until that accepts it. */
export type FollowState = 'none' | 'requested' | 'following' | 'self';

const STATES: readonly string[] = ['none', 'requested', 'following', 'self'] satisfies FollowState[];

export function followStateOf(person: unknown): FollowState {
  const { text, flag } = read(person);
  const state = text('followState');
  if (STATES.includes(state)) return state as FollowState;
  return flag('isFollowing') ? 'following' : 'none';
}

/** User names are written as their owners like, and found in any letter case. */
export const isSameUser = (one: string, other: string): boolean => one.toLowerCase() === other.toLowerCase();

export const isFollowed = (state: FollowState): boolean => state === 'following' || state === 'requested';

export interface FollowChange {
  username: string;
  /** Whether the viewer wants to follow. */
  desired: boolean;
  baseline: boolean;
}

/**
 * What all actions that follow somebody have in common. They share one key, so that a follow in one place and an unfollow
 * in another meet in the queue. Each has a kind of its own, and a store shows the others' by `alsoChanges`.
 */
export const followSending = {
  strategy: 'toggle',
  dedupeKey: ({ username }) => `social.follow:${username}`,
  async send({ username, desired }) {
    const path = `/api/users/${encodeURIComponent(username)}/follow/`;
    return (desired ? await client.post<object>(path) : await client.delete<object>(path)).data;
  },
} satisfies OutboxHandler<FollowChange, object>;

/** How things stand after the change, as far as the phone can tell before the server has answered. */
export function followStateAfter(state: FollowState, { desired }: Pick<FollowChange, 'desired'>): FollowState {
  if (state === 'self' || isFollowed(state) === desired) return state;
  return desired ? 'following' : 'none';
}
