import { client } from '@/core/client';
import { read } from '@/core/fields';
import { alsoChanges, defineAction } from '@/core/queue/defineAction';
import { followSending, followStateAfter, followStateOf, type FollowChange } from '@/social/follow';

import { changeClips, type ClipList } from './clipList';
import type { ClipAuthor, MediaFeedItem } from './records';

interface ClipLike {
  exerciseId: string;
  feedKind: MediaFeedItem['feedKind'];
  desired: boolean;
  baseline: boolean;
}

const afterLike = <Item extends MediaFeedItem>(item: Item, desired: boolean): Item =>
  item.likedByMe === desired
    ? item
    : { ...item, likedByMe: desired, likeCount: Math.max(0, item.likeCount + (desired ? 1 : -1)) };

const isTarget =
  ({ exerciseId, feedKind }: ClipLike) =>
  (item: MediaFeedItem) =>
    item.id === exerciseId && item.feedKind === feedKind;

export const queueClipLike = defineAction<ClipLike, ClipList, object>('feed.like', {
  change: (list, like) => changeClips(list, isTarget(like), (item) => afterLike(item, like.desired)),
  reconcile: (list, answer, like) =>
    changeClips(list, isTarget(like), (item) => {
      const { flag, number } = read(answer);
      const { likedByMe, likeCount } = afterLike(item, like.desired);
      return { ...item, likedByMe: flag('likedByMe', likedByMe), likeCount: number('likeCount', likeCount) };
    }),
  strategy: 'toggle',
  dedupeKey: ({ exerciseId, feedKind }) => `feed.like:${feedKind}:${exerciseId}`,
  async send({ exerciseId, feedKind, desired }) {
    const things = feedKind === 'run_post' ? 'running/posts' : 'exercises';
    const path = `/api/${things}/${encodeURIComponent(exerciseId)}/like/`;
    return (desired ? await client.post<object>(path) : await client.delete<object>(path)).data;
  },
});

const changeAuthor = (list: ClipList, username: string, change: (author: ClipAuthor) => ClipAuthor): ClipList =>
  changeClips(
    list,
    ({ createdByProfile }) => createdByProfile?.username === username,
    (item) => ({ ...item, createdByProfile: change(item.createdByProfile!) }),
  );

const follow = {
  change: (list: ClipList, change: FollowChange) =>
    changeAuthor(list, change.username, (author) => ({
      ...author,
      followState: followStateAfter(author.followState, change),
    })),
  reconcile: (list: ClipList, answer: object, { username }: FollowChange) =>
    changeAuthor(list, username, (author) => ({ ...author, followState: followStateOf(answer) })),
};

export const queueFollow = defineAction<FollowChange, ClipList, object>('feed.follow', { ...follow, ...followSending });

/** On somebody's own page. */
export const followOnProfile = alsoChanges<ClipList, FollowChange, object>({ kind: 'profile.follow' }, follow);
