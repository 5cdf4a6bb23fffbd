import { useEventListener } from 'expo';
import { VideoView } from 'expo-video';
import { useImperativeHandle, type Ref } from 'react';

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
  useImperativeHandle(ref, () => ({
    play: async () => player.play(),
    pause: () => player.pause(),
    seek: async (seconds) => {
      player.currentTime = seconds;
    },
  }));
  useEventListener(player, 'sourceLoad', ({ duration }) => on.onLoad?.({ durationSec: duration }));
  useEventListener(player, 'timeUpdate', ({ currentTime }) => on.onPosition?.(currentTime));
  useEventListener(player, 'playingChange', ({ isPlaying }) => on.onPlayingChange?.(isPlaying));
  useEventListener(player, 'playToEnd', () => on.onEnd?.());
  return <VideoView player={player} contentFit={resizeMode} nativeControls={false} style={style} />;
} satisfies ClipPlayerType;
