import { useEffect, useEffectEvent, useImperativeHandle, useRef, type Ref } from 'react';

import type { ClipPlayer as ClipPlayerType } from './clipPlayer.types';
import type { ClipPlayerHandle, ClipPlayerProps } from './types';
import { durationOf, seek } from './durationOf';
import { VideoElement } from './VideoElement';

export const ClipPlayer = function ClipPlayer({
  ref,
  uri,
  resizeMode,
  isMuted,
  style,
  ...on
}: ClipPlayerProps & { ref?: Ref<ClipPlayerHandle> }) {
  const element = useRef<HTMLVideoElement>(null);
  useImperativeHandle(ref, () => ({
    play: () => element.current!.play(),
    pause: () => element.current?.pause(),
    seek: (seconds) => seek(element.current!, seconds),
  }));

  const tellPosition = useEffectEvent(() => on.onPosition?.(element.current!.currentTime));
  const tellPlaying = useEffectEvent((playing: boolean) => on.onPlayingChange?.(playing));
  const tellEnd = useEffectEvent(() => on.onEnd?.());
  useEffect(() => {
    const video = element.current!;
    let frame = 0;
    const leaving = new AbortController();
    const listen = (event: string, listener: () => void) =>
      video.addEventListener(event, listener, { signal: leaving.signal });
    // The browser tells the position only four times a second: too seldom to stop where a range ends.
    const follow = () => {
      tellPosition();
      frame = requestAnimationFrame(follow);
    };
    const rest = () => {
      cancelAnimationFrame(frame);
      tellPlaying(false);
    };
    listen('play', () => {
      cancelAnimationFrame(frame);
      follow();
      tellPlaying(true);
    });
    listen('pause', rest);
    listen('seeked', tellPosition);
    listen('ended', tellEnd);
    return () => {
      leaving.abort();
      cancelAnimationFrame(frame);
    };
  }, []);

  return (
    <VideoElement
      ref={element}
      uri={uri}
      resizeMode={resizeMode}
      isMuted={isMuted}
      style={style}
      onLoad={() => {
        durationOf(element.current!).then(
          (durationSec) => on.onLoad?.({ durationSec }),
          () => {},
        );
      }}
      onError={({ message }) => on.onError?.(message)}
    />
  );
} satisfies ClipPlayerType;
