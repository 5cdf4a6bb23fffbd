import type { ComponentType } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface VideoPlaybackStatus {
  isLoaded: boolean;
  isBuffering: boolean;
  shouldPlay: boolean;
  isPlaying: boolean;
  positionMillis?: number;
  durationMillis?: number;
}

/** Events reach the phone's screens wrapped in `nativeEvent`, the browser's as they are. */
export type VideoEvent<Payload> = Payload | { nativeEvent: Payload };

export interface TrenixWorkoutVideoViewProps {
  /** Progressive or HLS, remote or local. */
  sourceUri: string;
  resizeMode?: 'cover' | 'contain' | 'stretch';
  shouldPlay: boolean;
  isLooping: boolean;
  isMuted: boolean;
  rate: number;
  pointerEvents?: 'none' | 'auto' | 'box-none' | 'box-only';
  style?: StyleProp<ViewStyle>;
  onLoadStart?(): void;
  onLoad?(event: VideoEvent<{ durationMillis?: number }>): void;
  onReadyForDisplay?(event: VideoEvent<{ naturalSize: { width: number; height: number } }>): void;
  onError?(event: VideoEvent<{ message: string }>): void;
  onPlaybackStatusUpdate?(event: VideoEvent<VideoPlaybackStatus>): void;
}

export type TrenixWorkoutVideoView = ComponentType<TrenixWorkoutVideoViewProps>;

/** For clips that are being edited: what the platform's own player offers beyond the view above. */
export interface ClipPlayerHandle {
  play(): Promise<void>;
  pause(): void;
  seek(seconds: number): Promise<void>;
}
export interface ClipPlayerProps {
  uri: string;
  resizeMode?: 'cover' | 'contain';
  isMuted?: boolean;
  style?: StyleProp<ViewStyle>;
  onLoad?(clip: { durationSec: number }): void;
  onPosition?(seconds: number): void;
  onPlayingChange?(playing: boolean): void;
  onEnd?(): void;
  onError?(message: string): void;
}
