/*
 * Turns a follow or unfollow into a change of the shown profiles and a request in the queue. One
 * pair of functions serves both exported actions: change works out the likely result from what is
 * known, and reconcile puts the server's answer in its place.
 */
import { CACHE_TTL, cacheKeyForRequest } from '@/core/cache/jsonCache';
import { keep } from '@/core/cache/readThrough';
import { alsoChanges, defineAction } from '@/core/queue/defineAction';
import { followSending, isFollowed, type FollowChange } from '@/social/follow';

import { normalizeUserProfile, type PublicProfile, userPath } from './records';
import { changeProfile, type ShownProfile, type ShownProfiles, withUser } from './shownProfiles';

/** A private account is asked first, and counts nobody whom it hasn't accepted. */
function afterFollow(user: PublicProfile, desired: boolean): PublicProfile {
  // A wish that is already met returns the same object, so the count doesn't move twice.
  if (user.isMe || isFollowed(user.followState) === desired) return user;
  const isFollowing = desired && !user.isPrivate;
  // From 'none' to 'following' this is 1 - 0 = 1, from 'requested' to 'none' 0 - 0 = 0, and from
  // 'following' to 'none' 0 - 1 = -1.
  const change = Number(isFollowing) - Number(user.followState === 'following');
  return {
    ...user,
    followState: isFollowing ? 'following' : desired ? 'requested' : 'none',
    isFollowing,
    followersCount: Math.max(0, user.followersCount + change),
  };
}

const changeUser = (
  profiles: ShownProfiles,
  username: string,
  change: (user: PublicProfile) => Partial<ShownProfile>,
): ShownProfiles => {
  const user = profiles.get(username)?.user;
  // Without this check changeProfile would add an entry made from unknownProfile.
  return user ? changeProfile(profiles, username, () => change(user)) : profiles;
};

const follow = {
  change: (profiles: ShownProfiles, { username, desired }: FollowChange) =>
    changeUser(profiles, username, (user) => ({ user: afterFollow(user, desired) })),
  // If the answer closes the account to the viewer, withUser empties its workouts and exercises as
  // well.
  reconcile: (profiles: ShownProfiles, answer: object, { username }: FollowChange) =>
    changeUser(profiles, username, () => withUser(normalizeUserProfile(answer))),
};

/** Follows somebody, no longer follows them, or takes a request back. */
export const queueFollow = defineAction<FollowChange, ShownProfiles, object>('profile.follow', {
  ...follow,
  ...followSending,
  async send(change, isCurrent) {
    const key = cacheKeyForRequest(userPath(change.username));
    const answer = await followSending.send(change);
    if (isCurrent()) keep(key, answer, CACHE_TTL.long);
    return answer;
  },
});

/** The same, done from a clip. */
export const followInFeed = alsoChanges<ShownProfiles, FollowChange, object>({ kind: 'feed.follow' }, follow);
