import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import { alsoChanges, defineAction } from '@/core/queue/defineAction';
import {
  followSending,
  followStateAfter,
  followStateOf,
  isSameUser,
  type FollowChange,
  type FollowState,
} from '@/social/follow';

import { queueLike as queuePostLike } from '../actions/postChanges';
import { changeClip, changeClips, type ClipList } from './clipList';
import { keyOf, type MediaFeedItem } from './records';

interface Like {
  /** Whether the viewer wants to like it. */
  desired: boolean;
  baseline: boolean;
}
interface ExerciseLike extends Like {
  exerciseId: string;
}
interface PostLike extends Like {
  postId: string;
}

const afterLike = (item: MediaFeedItem, desired: boolean): MediaFeedItem =>
  item.likedByMe === desired
    ? item
    : { ...item, likedByMe: desired, likeCount: Math.max(0, item.likeCount + (desired ? 1 : -1)) };

/** Shows a like on the clip of that key. */
const like = <Payload extends Like>(keyOf: (payload: Payload) => string) => ({
  change: (list: ClipList, payload: Payload) =>
    changeClip(list, keyOf(payload), (item) => afterLike(item, payload.desired)),
  reconcile: (list: ClipList, answer: object, payload: Payload) =>
    changeClip(list, keyOf(payload), (item) => {
      const { flag, number } = read(answer);
      const { likedByMe, likeCount } = afterLike(item, payload.desired);
      return { ...item, likedByMe: flag('likedByMe', likedByMe), likeCount: number('likeCount', likeCount) };
    }),
});

export const queueExerciseLike = defineAction<ExerciseLike, ClipList, object>('feed.like', {
  ...like(({ exerciseId }) => keyOf('exercise_video', exerciseId)),
  strategy: 'toggle',
  dedupeKey: ({ exerciseId }) => `feed.like:${exerciseId}`,
  async send({ exerciseId, desired }) {
    const path = `/api/exercises/${encodeURIComponent(exerciseId)}/like/`;
    return (desired ? await client.post<object>(path) : await client.delete<object>(path)).data;
  },
});

/** A run is liked by one action, wherever it shows. */
export const postLike = alsoChanges<ClipList, PostLike, object>(
  queuePostLike,
  like(({ postId }) => keyOf('run_post', postId)),
);

/** Says on all clips of a person how the viewer stands to them. */
const withFollowState = (list: ClipList, username: string, stateAfter: (state: FollowState) => FollowState): ClipList =>
  changeClips(list, (item) => {
    const { createdByProfile: author } = item;
    if (!author || !isSameUser(author.username, username)) return item;
    const followState = stateAfter(author.followState);
    return followState === author.followState ? item : { ...item, createdByProfile: { ...author, followState } };
  });

const follow = {
  change: (list: ClipList, change: FollowChange) =>
    withFollowState(list, change.username, (state) => followStateAfter(state, change)),
  reconcile: (list: ClipList, answer: object, { username }: FollowChange) =>
    withFollowState(list, username, () => followStateOf(answer)),
};

export const queueFollow = defineAction<FollowChange, ClipList, object>('feed.follow', { ...follow, ...followSending });

/** On somebody's own page. */
export const followOnProfile = alsoChanges<ClipList, FollowChange, object>({ kind: 'profile.follow' }, follow);
