import type { ComponentType } from 'react';

import type { TrenixWorkoutVideoViewProps, VideoEvent } from './types';

export interface VideoLoadInfo {
  naturalSize?: { width: number; height: number };
}

/** Its key, a line feed, and the address to play it from. The same item can get another address. */
export type PlaylistVideoSpec = `${string}\n${string}`;

/** Plays one item of a playlist. Events are about the current one. */
export interface TrenixWorkoutPlaylistVideoViewProps extends Pick<
  TrenixWorkoutVideoViewProps,
  | 'shouldPlay'
  | 'isLooping'
  | 'isMuted'
  | 'pointerEvents'
  | 'style'
  | 'onLoadStart'
  | 'onError'
  | 'onPlaybackStatusUpdate'
> {
  currentSpec: PlaylistVideoSpec;
  /** Items to hold ready, so that a change to them is quick. */
  previousSpec?: PlaylistVideoSpec;
  nextSpec?: PlaylistVideoSpec;
  resizeMode?: 'cover' | 'contain';
  onLoad?(event: VideoEvent<VideoLoadInfo>): void;
  onReadyForDisplay?(event: VideoEvent<VideoLoadInfo>): void;
}

export type TrenixWorkoutPlaylistVideoView = ComponentType<TrenixWorkoutPlaylistVideoViewProps>;
