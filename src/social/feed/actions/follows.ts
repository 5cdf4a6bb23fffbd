import { alsoChanges } from '@/core/queue/defineAction';
import { isSameUser, type FollowChange } from '@/social/follow';

import { withoutCards, type Feed } from '../feed';

/** What somebody has posted leaves the loaded feed with them. Whoever looks at one of their posts goes on seeing it. */
const withoutAuthor = (feed: Feed, author: string): Feed => ({
  ...withoutCards(feed, ({ isMine, username }) => !isMine && isSameUser(username, author)),
  opened: feed.opened,
});

export const afterFollow = (feed: Feed, { username, desired }: Omit<FollowChange, 'baseline'>): Feed =>
  desired ? { ...feed, lacksPosts: true } : withoutAuthor(feed, username);

/** On somebody's page, and on a clip. */
export const followActions = ['profile.follow', 'feed.follow'].map((kind) =>
  alsoChanges<Feed, FollowChange, unknown>(
    { kind },
    {
      change: (feed, follow) => (follow.desired ? feed : afterFollow(feed, follow)),
      reconcile: (feed, _, follow) => afterFollow(feed, follow),
    },
  ),
);
