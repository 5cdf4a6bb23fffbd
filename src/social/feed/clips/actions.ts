/*
 * Defines how likes and follows alter the list of clips. Each comes as a pair: `change` works from
 * what the viewer asked for, `reconcile` from the server's answer. A like touches the one clip
 * with its key, a follow every clip by that author. Likes and the follow on a profile build on
 * actions that exist elsewhere, while `feed.follow` is defined here.
 */
import { alsoChanges, defineAction } from '@/core/queue/defineAction';
import { afterLike, afterLikeAnswer, queueExerciseLike, type ExerciseLike } from '@/exercises/likes';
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
import { keyOf } from './records';

interface PostLike {
  postId: string;
  desired: boolean;
  baseline: boolean;
}

/** Shows a like on the clip of that key. */
const like = <Payload extends { desired: boolean }>(keyOf: (payload: Payload) => string) => ({
  change: (list: ClipList, payload: Payload) =>
    changeClip(list, keyOf(payload), (item) => afterLike(item, payload.desired)),
  reconcile: (list: ClipList, answer: object, payload: Payload) =>
    changeClip(list, keyOf(payload), (item) => afterLikeAnswer(item, payload.desired, answer)),
});

/** An exercise is liked by one action, wherever it shows. */
export const exerciseLike = alsoChanges<ClipList, ExerciseLike, object>(
  queueExerciseLike,
  like(({ exerciseId }) => keyOf('exercise_video', exerciseId)),
);

/** So is a run. */
export const postLike = alsoChanges<ClipList, PostLike, object>(
  queuePostLike,
  like(({ postId }) => keyOf('run_post', postId)),
);

/** Says on all clips of a person how the viewer stands to them. */
const withFollowState = (list: ClipList, username: string, stateAfter: (state: FollowState) => FollowState): ClipList =>
  changeClips(list, (item) => {
    const { createdByProfile: author } = item;
    // Clips without an author, or by somebody else, are handed back as the same object.
    if (!author || !isSameUser(author.username, username)) return item;
    const followState = stateAfter(author.followState);
    return followState === author.followState ? item : { ...item, createdByProfile: { ...author, followState } };
  });

/**
 * `change` works out the next state from the present one; `reconcile` ignores the present state
 * and takes the answer's.
 */
const follow = {
  change: (list: ClipList, change: FollowChange) =>
    withFollowState(list, change.username, (state) => followStateAfter(state, change)),
  reconcile: (list: ClipList, answer: object, { username }: FollowChange) =>
    withFollowState(list, username, () => followStateOf(answer)),
};

export const queueFollow = defineAction<FollowChange, ClipList, object>('feed.follow', { ...follow, ...followSending });

/** On somebody's own page. */
export const followOnProfile = alsoChanges<ClipList, FollowChange, object>({ kind: 'profile.follow' }, follow);
