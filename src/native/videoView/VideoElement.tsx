/*
 * Drives an HTML video element from props and reports back through callbacks. Of the props, only a
 * new address loads the video again; pausing, sound and speed each have an effect of their own.
 * Playback starts from two places: the metadata event when the video was wanted before it had
 * loaded, and the effect when it is wanted later. The playback events all lead to one status, read
 * from the element itself and not from the props.
 */
import { useEffect, useEffectEvent, useImperativeHandle, useRef, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';

import { loadVideo } from './loadVideo';
import type { VideoProps } from './platformVideo.types';
import { startPlaying } from './startPlaying';
import type { VideoPlaybackStatus } from './types';

export interface VideoElementProps extends VideoProps {
  ref?: Ref<HTMLVideoElement>;
  uri: string;
}

/**
 * CSS knows no `stretch` for object-fit; `fill` is its value that ignores the proportions.
 */
const fits = { cover: 'cover', contain: 'contain', stretch: 'fill' } as const;

function statusOf(video: HTMLVideoElement): VideoPlaybackStatus {
  const shouldPlay = !video.paused && !video.ended;
  // An unpaused video that has only its current frame counts as buffering, from HAVE_FUTURE_DATA
  // on as playing, never as both.
  const hasNextFrame = video.readyState >= HTMLMediaElement.HAVE_FUTURE_DATA;
  return {
    isLoaded: video.readyState >= HTMLMediaElement.HAVE_METADATA,
    isBuffering: shouldPlay && !hasNextFrame,
    shouldPlay,
    isPlaying: shouldPlay && hasNextFrame,
    positionMillis: Math.round(video.currentTime * 1000),
    durationMillis: lengthOf(video),
  };
}

/**
 * The duration is NaN before the metadata and infinite for an unbounded stream; both become
 * undefined. 12.3456 s gives 12346.
 */
const lengthOf = ({ duration }: HTMLVideoElement) =>
  Number.isFinite(duration) ? Math.round(duration * 1000) : undefined;

/** The browser's own video, which plays streams as well, with the properties and events of the phone's views. */
export function VideoElement({
  ref,
  uri,
  resizeMode = 'contain',
  shouldPlay = false,
  isLooping = false,
  isMuted = false,
  rate = 1,
  pointerEvents,
  style,
  ...on
}: VideoElementProps) {
  const own = useRef<HTMLVideoElement>(null);
  useImperativeHandle(ref, () => own.current!);
  const startLoading = useEffectEvent(() => on.onLoadStart?.());
  const fail = useEffectEvent((message: string) => on.onError?.({ message }));
  const showFirstFrame = useEffectEvent((naturalSize: { width: number; height: number }) =>
    on.onReadyForDisplay?.({ naturalSize }),
  );

  useEffect(() => {
    // Kept in a variable because the ref may already be empty when the cleanup runs.
    const video = own.current!;
    startLoading();
    const leave = loadVideo(video, uri, fail);
    // Not before it is drawn: when its data has arrived, the element still shows nothing for a moment.
    const firstFrame = video.requestVideoFrameCallback((_, { width, height }) => showFirstFrame({ width, height }));
    return () => {
      video.cancelVideoFrameCallback(firstFrame);
      leave();
    };
  }, [uri]);

  useEffect(() => {
    const video = own.current!;
    if (!shouldPlay) video.pause();
    else if (video.readyState >= HTMLMediaElement.HAVE_METADATA) void startPlaying(video);
  }, [shouldPlay]);
  useEffect(() => {
    const video = own.current!;
    // `defaultMuted` keeps what was asked for: startPlaying may mute the element when sound is
    // refused, and sets it back from there after a click.
    video.muted = video.defaultMuted = isMuted;
  }, [isMuted]);
  useEffect(() => {
    const video = own.current!;
    // Loading another video sets the first back to the second.
    video.playbackRate = video.defaultPlaybackRate = rate;
  }, [rate]);

  const tellStatus = () => on.onPlaybackStatusUpdate?.(statusOf(own.current!));
  return (
    <View style={[styles.frame, style, pointerEvents && { pointerEvents }]}>
      <video
        ref={own}
        playsInline
        loop={isLooping}
        style={{ width: '100%', height: '100%', objectFit: fits[resizeMode] }}
        onLoadedMetadata={() => {
          const video = own.current!;
          if (shouldPlay) void startPlaying(video);
          on.onLoad?.({ durationMillis: lengthOf(video) });
          tellStatus();
        }}
        onPlay={tellStatus}
        onPlaying={tellStatus}
        onPause={tellStatus}
        onWaiting={tellStatus}
        onTimeUpdate={tellStatus}
        onSeeked={tellStatus}
        onEnded={tellStatus}
      />
    </View>
  );
}

const styles = StyleSheet.create({ frame: { overflow: 'hidden' } });
