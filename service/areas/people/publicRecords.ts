/*
 * Builds the public view of people for one visitor, or for nobody signed in. One pass over the
 * follows collects counts and both directions between visitor and person, then each record is put
 * together from that, in the order given. A request still waiting shows in the follow state but in
 * no count.
 */
import type { Data } from '../../data';
import { displayName, follows, type Follow, type Person } from './records';

/** People as others see them. All at once: it goes through who follows whom a single time. */
export function publicRecords(data: Data, shown: readonly Person[], visitor: Person | null) {
  const about = new Map(
    shown.map(({ id }) => [id, { followersCount: 0, followingCount: 0, visitors: null as Follow | null, back: false }]),
  );
  for (const follow of data.table(follows).all()) {
    const followed = about.get(follow.followedId);
    const follower = about.get(follow.followerId);
    // Has to come before the check for acceptance, or a waiting request would show as 'none'.
    // Without a visitor the id is undefined and matches nobody.
    if (followed && follow.followerId === visitor?.id) followed.visitors = follow;
    if (!follow.accepted) continue;
    if (followed) followed.followersCount += 1;
    if (!follower) continue;
    follower.followingCount += 1;
    // Here the follower is the person shown and the visitor is the one followed.
    if (follow.followedId === visitor?.id) follower.back = true;
  }

  return shown.map((person) => {
    const { back, followersCount, followingCount, visitors } = about.get(person.id)!;
    const isMe = visitor?.id === person.id;
    // A waiting request gives false, so a private account stays closed until it accepts.
    const isFollowing = visitors?.accepted ?? false;
    return {
      id: person.id,
      username: person.username,
      displayName: displayName(person) || null,
      avatarUrl: person.avatarUrl,
      city: person.city,
      level: person.level,
      followersCount,
      followingCount,
      isMe,
      isPrivate: person.isPrivate,
      isFollowing,
      followState: visitors ? (isFollowing ? 'following' : 'requested') : 'none',
      followsYou: back,
      viewerCanViewContent: !person.isPrivate || isMe || isFollowing,
    };
  });
}

/**
 * Costs a full pass over the follows even for one person; for a list, use publicRecords once.
 */
export const publicRecord = (data: Data, person: Person, visitor: Person | null) =>
  publicRecords(data, [person], visitor)[0]!;
