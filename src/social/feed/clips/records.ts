/*
 * Turns the raw results of the feed into typed clips. `normalizeFeedItems` sends items marked
 * `run_post` to `runClipOf` and everything else, even without a kind, to `exerciseClipOf`. Both
 * start from the fields in `commonOf` and return null where there is nothing to show, which drops
 * the item. Relative addresses are made full on the way.
 */
import { getFullUrl } from '@/core/api/address';
import { read } from '@/core/api/fields';
import {
  exerciseHlsReady,
  exerciseHlsUrl,
  exerciseHlsVersion,
  exerciseThumbnailSmallUrl,
  exerciseThumbnailUrl,
  exerciseVideoUrl,
} from '@/exercises/media';
import { followStateOf, type FollowState } from '@/social/follow';

import { normalizeMedium, type PostMediaItem } from '../records';

export interface ClipAuthor {
  username: string;
  avatarUrl: string | null;
  isMe: boolean;
  followState: FollowState;
}

interface Clip {
  /** Exercises and posts are counted apart: only together with its kind an id says which clip is meant. */
  key: string;
  id: string;
  name: string;
  /** Of a run's first video. */
  videoUrl: string | null;
  hlsUrl: string | null;
  hlsReady: boolean;
  hlsVersion: string | null;
  thumbnailUrl: string | null;
  createdByProfile: ClipAuthor | null;
  isOwner: boolean;
  likedByMe: boolean;
  likeCount: number;
  commentCount: number;
}

export interface ExerciseClip extends Clip {
  feedKind: 'exercise_video';
  thumbnailSmallUrl: string | null;
}

/** A shared run with photos or a video. */
export interface RunClip extends Clip {
  feedKind: 'run_post';
  media: readonly PostMediaItem[];
  caption: string;
  distanceKm: number;
  /**
   * Null when the server gives no pace, so that a missing one is not taken for a number.
   */
  paceSPerKm: number | null;
  durationS: number;
}

/**
 * `feedKind` tells the two apart, and checking it gives access to the fields of that kind.
 */
export type MediaFeedItem = ExerciseClip | RunClip;

/**
 * Id 1 becomes "run_post:1" or "exercise_video:1". Likes look clips up by this key, so it must be
 * built here for both.
 */
export const keyOf = (feedKind: MediaFeedItem['feedKind'], id: string): string => `${feedKind}:${id}`;

const profileOf = (profile: object): ClipAuthor => {
  const { text, flag } = read(profile);
  return {
    username: text('username'),
    avatarUrl: getFullUrl(text('avatarUrl')),
    isMe: flag('isMe'),
    followState: followStateOf(profile),
  };
};

/** Older servers only name who ran, and then it is the viewer or somebody whom they follow. */
function runnerOf(post: object): ClipAuthor {
  const { text, flag } = read(post);
  // The author's fields lie on the post itself here, and the follow state is derived from `isMine`
  // alone.
  const isMe = flag('isMine');
  return {
    username: text('username'),
    avatarUrl: getFullUrl(text('avatarUrl')),
    isMe,
    followState: isMe ? 'self' : 'following',
  };
}

function commonOf(item: object) {
  const { value, text, number, flag } = read(item);
  // Without a profile the author is null: an exercise keeps that, while a run falls back to
  // `runnerOf`.
  const profile = value('createdByProfile');
  return {
    id: text('id'),
    createdByProfile: profile ? profileOf(profile) : null,
    isOwner: Boolean(value('isOwner')),
    likedByMe: flag('likedByMe'),
    likeCount: number('likeCount'),
    commentCount: number('commentCount'),
  };
}

function runClipOf(post: object): RunClip | null {
  const common = commonOf(post);
  const { text, number, list } = read(post);
  const media = list('media', normalizeMedium);
  // This also guarantees that `media[0]` exists for the thumbnail below.
  if (media.length === 0) return null;
  // The first video counts wherever it stands. With photos only, the video fields are null or
  // false and the first photo serves as thumbnail.
  const video = media.find(({ type }) => type === 'video');
  const caption = text('caption');
  // `common` is spread first, so the `createdByProfile` below it replaces a null author.
  return {
    ...common,
    key: keyOf('run_post', common.id),
    feedKind: 'run_post',
    createdByProfile: common.createdByProfile ?? runnerOf(post),
    name: caption || 'Shared run',
    caption,
    media,
    videoUrl: video?.videoUrl ?? null,
    hlsUrl: video?.hlsUrl ?? null,
    hlsReady: video?.hlsReady ?? false,
    hlsVersion: video?.hlsVersion ?? null,
    thumbnailUrl: video?.thumbnailUrl ?? media[0]!.imageUrl,
    distanceKm: number('distanceKm'),
    paceSPerKm: number('paceSPerKm', null),
    durationS: number('durationS'),
  };
}

function exerciseClipOf(exercise: object): ExerciseClip | null {
  const common = commonOf(exercise);
  const videoUrl = exerciseVideoUrl(exercise);
  // An exercise without a video has nothing to play and is dropped, whatever thumbnail it may
  // have.
  if (!videoUrl) return null;
  return {
    ...common,
    key: keyOf('exercise_video', common.id),
    feedKind: 'exercise_video',
    name: read(exercise).text('name'),
    videoUrl,
    hlsUrl: exerciseHlsUrl(exercise),
    hlsReady: exerciseHlsReady(exercise),
    hlsVersion: exerciseHlsVersion(exercise),
    thumbnailUrl: exerciseThumbnailUrl(exercise),
    thumbnailSmallUrl: exerciseThumbnailSmallUrl(exercise),
  };
}

/** Without what has nothing to show. */
export const normalizeFeedItems = (results: readonly unknown[]): MediaFeedItem[] =>
  read({ results }).list<MediaFeedItem>('results', (item) =>
    read(item).text('feedKind') === 'run_post' ? runClipOf(item) : exerciseClipOf(item),
  );
