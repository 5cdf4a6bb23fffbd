import { useEffect, useEffectEvent, useImperativeHandle, useRef, type Ref } from 'react';

import type { ClipPlayer as ClipPlayerType } from './clipPlayer.types';
import type { ClipPlayerHandle, ClipPlayerProps } from './types';
import { VideoElement } from './VideoElement';

const once = (video: HTMLVideoElement, event: string) =>
  new Promise((resolve) => video.addEventListener(event, resolve, { once: true }));

async function seek(video: HTMLVideoElement, seconds: number): Promise<void> {
  const arrived = once(video, 'seeked');
  video.currentTime = seconds;
  await arrived;
}

/** A recording of the browser doesn't say how long it is until its end has been looked for. */
async function measure(video: HTMLVideoElement): Promise<number> {
  if (!Number.isFinite(video.duration)) {
    await seek(video, Number.MAX_SAFE_INTEGER);
    await seek(video, 0);
  }
  return video.duration;
}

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
        measure(element.current!).then(
          (durationSec) => on.onLoad?.({ durationSec }),
          () => {},
        );
      }}
      onError={({ message }) => on.onError?.(message)}
    />
  );
} satisfies ClipPlayerType;
