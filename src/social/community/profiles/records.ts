import { getFullUrl } from '@/core/api/address';
import { read } from '@/core/api/fields';
import { followStateOf, type FollowState } from '@/social/follow';
import { normalizeWorkout, type Workout } from '@/workouts/records';

/** Somebody as a row of a list shows them. */
export interface UserSummary {
  id: number;
  username: string;
  avatarUrl: string | null;
  displayName: string | null;
  followersCount: number;
  isFollowing: boolean;
  isMe: boolean;
  followState: FollowState;
}

/** Somebody as their own page shows them. */
export interface PublicProfile extends UserSummary {
  followingCount: number;
  isPrivate: boolean;
  /** False for a private account that hasn't accepted the viewer: its workouts and exercises are closed to them. */
  viewerCanViewContent: boolean;
  followsYou: boolean;
  level: number;
}

export function normalizeUser(answer: object): UserSummary {
  const { text, number, flag } = read(answer);
  return {
    id: number('id'),
    username: text('username'),
    avatarUrl: getFullUrl(text('avatarUrl')),
    displayName: text('displayName') || null,
    followersCount: number('followersCount'),
    isFollowing: flag('isFollowing'),
    isMe: flag('isMe'),
    followState: followStateOf(answer),
  };
}

export function normalizeUserProfile(answer: object): PublicProfile {
  const { number, flag } = read(answer);
  return {
    ...answer,
    ...normalizeUser(answer),
    followingCount: number('followingCount'),
    isPrivate: flag('isPrivate'),
    viewerCanViewContent: flag('viewerCanViewContent', true),
    followsYou: flag('followsYou'),
    level: number('level'),
  };
}

/** On somebody's page a workout is the viewer's own only where the server says so. */
export const normalizePublicWorkout = (answer: object): Workout => ({
  ...normalizeWorkout(answer),
  isOwner: read(answer).flag('isOwner'),
});

export const userPath = (username: string) => `/api/users/${encodeURIComponent(username)}/`;
