/*
 * Turns the sources and keys of up to three films into the texts that the native view takes, and
 * hands it the play, loop and mute switches, which are off unless given. The callbacks go through
 * withPayload before the view gets them, and the remaining props, such as the style, are passed on
 * as they are.
 */
import { TrenixWorkoutPlaylistVideoView } from '@/native/videoView';
import { withPayload } from '@/native/videoView/eventPayload';
import type {
  PlaylistVideoSpec,
  TrenixWorkoutPlaylistVideoViewProps,
  VideoLoadInfo,
} from '@/native/videoView/playlistView.types';
import type { VideoPlaybackStatus } from '@/native/videoView/types';

interface Source {
  uri?: string | null;
}

export interface WorkoutPlaylistVideoPlayerProps extends Pick<
  TrenixWorkoutPlaylistVideoViewProps,
  'resizeMode' | 'style' | 'pointerEvents' | 'onLoadStart'
> {
  currentSource: Source | undefined;
  currentKey: string | undefined;
  previousSource?: Source;
  previousKey?: string;
  nextSource?: Source;
  nextKey?: string;
  shouldPlay?: boolean;
  isLooping?: boolean;
  isMuted?: boolean;
  onLoad?(video: VideoLoadInfo): void;
  onReadyForDisplay?(video: VideoLoadInfo): void;
  onError?(error: { message?: string }): void;
  onPlaybackStatusUpdate?(status: VideoPlaybackStatus): void;
}

/**
 * The key comes first, then a line break, then the address: key "a" with address "b" gives "a" and
 * "b" on two lines. An empty or missing key is replaced by the address, so "b" stands on both. The
 * same address under another key is therefore another spec, and without an address there is none.
 */
const nativeSpec = (key: string | undefined, source: Source | undefined): PlaylistVideoSpec | undefined =>
  source?.uri ? `${key || source.uri}\n${source.uri}` : undefined;

/** Plays one film of a playlist, and may hold those beside it ready. */
export function WorkoutPlaylistVideoPlayer({
  currentSource,
  currentKey,
  previousSource,
  previousKey,
  nextSource,
  nextKey,
  shouldPlay = false,
  isLooping = false,
  isMuted = false,
  onLoad,
  onReadyForDisplay,
  onError,
  onPlaybackStatusUpdate,
  ...others
}: WorkoutPlaylistVideoPlayerProps) {
  const currentSpec = nativeSpec(currentKey, currentSource);
  // Without an address for the current film nothing is mounted, even if a neighbour has one.
  if (!currentSpec) return null;
  return (
    <TrenixWorkoutPlaylistVideoView
      {...others}
      currentSpec={currentSpec}
      previousSpec={nativeSpec(previousKey, previousSource)}
      nextSpec={nativeSpec(nextKey, nextSource)}
      shouldPlay={shouldPlay}
      isLooping={isLooping}
      isMuted={isMuted}
      onLoad={withPayload(onLoad)}
      onReadyForDisplay={withPayload(onReadyForDisplay)}
      onError={withPayload(onError)}
      onPlaybackStatusUpdate={withPayload(onPlaybackStatusUpdate)}
    />
  );
}
