import { useEventListener } from 'expo';
import { VideoView } from 'expo-video';
import { useEffect, useImperativeHandle, useRef, type Ref } from 'react';

import { lifecycle } from '../lifecycle';
import type { ClipPlayer as ClipPlayerType } from './clipPlayer.types';
import type { ClipPlayerHandle, ClipPlayerProps } from './types';
import { usePhonePlayer } from './usePhonePlayer';

export const ClipPlayer = function ClipPlayer({
  ref,
  uri,
  resizeMode = 'contain',
  isMuted,
  style,
  ...on
}: ClipPlayerProps & { ref?: Ref<ClipPlayerHandle> }) {
  const player = usePhonePlayer(uri, { isMuted, onError: (message) => on.onError?.(message) });
  const isWanted = useRef(false);
  useImperativeHandle(ref, () => ({
    async play() {
      isWanted.current = true;
      player.play();
    },
    pause() {
      isWanted.current = false;
      player.pause();
    },
    seek: async (seconds) => {
      player.currentTime = seconds;
    },
  }));
  // The library pauses what plays when the app leaves the front, and never goes on by itself.
  useEffect(() => lifecycle.subscribe((state) => state === 'active' && isWanted.current && player.play()), [player]);
  useEventListener(player, 'sourceLoad', ({ duration }) => on.onLoad?.({ durationSec: duration }));
  useEventListener(player, 'timeUpdate', ({ currentTime }) => on.onPosition?.(currentTime));
  useEventListener(player, 'playingChange', ({ isPlaying }) => on.onPlayingChange?.(isPlaying));
  useEventListener(player, 'playToEnd', () => on.onEnd?.());
  return <VideoView player={player} contentFit={resizeMode} nativeControls={false} style={style} />;
} satisfies ClipPlayerType;
