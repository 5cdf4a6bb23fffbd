import { useEventListener } from 'expo';
import { VideoView } from 'expo-video';
import { useEffect, useSyncExternalStore } from 'react';

import { lifecycle } from '../lifecycle';
import type { PlatformVideo as PlatformVideoType, PlatformVideoProps } from './platformVideo.types';
import { usePhonePlayer } from './usePhonePlayer';

const fits = { cover: 'cover', contain: 'contain', stretch: 'fill' } as const;

export const PlatformVideo = function PlatformVideo({
  source,
  resizeMode = 'contain',
  shouldPlay = false,
  isLooping = false,
  isMuted,
  rate = 1,
  pointerEvents,
  style,
  ...on
}: PlatformVideoProps) {
  const player = usePhonePlayer(source, { isMuted, onError: (message) => on.onError?.({ message }) });
  // The library pauses what plays when the app leaves the front, and never goes on by itself.
  const isInFront = useSyncExternalStore(lifecycle.subscribe, lifecycle.current) === 'active';
  const isWanted = shouldPlay && isInFront;
  useEffect(() => {
    Object.assign(player, { loop: isLooping, playbackRate: rate });
    if (isWanted) player.play();
    else player.pause();
  }, [player, isWanted, isLooping, rate]);

  const tellStatus = () =>
    on.onPlaybackStatusUpdate?.({
      isLoaded: player.status === 'readyToPlay' || player.duration > 0,
      isBuffering: player.status === 'loading',
      shouldPlay: isWanted,
      isPlaying: player.playing && player.status === 'readyToPlay',
      positionMillis: player.currentTime * 1000,
      durationMillis: player.duration * 1000,
    });
  useEventListener(player, 'sourceChange', () => on.onLoadStart?.());
  useEventListener(player, 'sourceLoad', ({ duration }) => on.onLoad?.({ durationMillis: duration * 1000 }));
  useEventListener(player, 'statusChange', tellStatus);
  useEventListener(player, 'playingChange', tellStatus);
  useEventListener(player, 'timeUpdate', tellStatus);

  return (
    <VideoView
      player={player}
      contentFit={fits[resizeMode]}
      nativeControls={false}
      // Otherwise one of two that lie on each other, as in a playlist, may not show.
      surfaceType="textureView"
      pointerEvents={pointerEvents}
      style={style}
      onFirstFrameRender={() =>
        on.onReadyForDisplay?.({ naturalSize: player.videoTrack?.size ?? { width: 0, height: 0 } })
      }
    />
  );
} satisfies PlatformVideoType;
