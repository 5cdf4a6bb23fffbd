import type { ComponentType } from 'react';

import type { TrenixWorkoutVideoViewProps, VideoPlaybackStatus } from './types';

/** What `require` gives for a file of the app, or an address. */
export type PlatformVideoSource = number | string | { uri?: string | null } | null | undefined;

/** What the app's own view takes and tells, the latter never wrapped. */
export interface VideoProps extends Pick<
  TrenixWorkoutVideoViewProps,
  'resizeMode' | 'pointerEvents' | 'style' | 'onLoadStart'
> {
  shouldPlay?: boolean;
  isLooping?: boolean;
  isMuted?: boolean;
  /** Playback speed. */
  rate?: number;
  onLoad?(video: { durationMillis?: number }): void;
  /** The first frame can be shown. */
  onReadyForDisplay?(video: { naturalSize: { width: number; height: number } }): void;
  onError?(error: { message: string }): void;
  onPlaybackStatusUpdate?(status: VideoPlaybackStatus): void;
}

export interface PlatformVideoProps extends VideoProps {
  source?: PlatformVideoSource;
}
export type PlatformVideo = ComponentType<PlatformVideoProps>;
