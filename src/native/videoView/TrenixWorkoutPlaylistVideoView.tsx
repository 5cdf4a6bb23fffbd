import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PlatformVideo } from './PlatformVideo';
import { readSpec } from './playlistSpec';
import type {
  PlaylistVideoSpec,
  TrenixWorkoutPlaylistVideoView as PlaylistViewType,
  TrenixWorkoutPlaylistVideoViewProps,
} from './playlistView.types';

export const TrenixWorkoutPlaylistVideoView = function TrenixWorkoutPlaylistVideoView({
  currentSpec,
  previousSpec,
  nextSpec,
  pointerEvents,
  style,
  ...video
}: TrenixWorkoutPlaylistVideoViewProps) {
  const current = readSpec(currentSpec);
  const others = [previousSpec, nextSpec].filter((spec): spec is PlaylistVideoSpec => !!spec).map(readSpec);
  return (
    <View style={[style, pointerEvents && { pointerEvents }]}>
      {[...others.filter(({ key }) => key !== current.key), current].map(({ key, uri }) => (
        <PlaylistItem key={key} {...video} uri={uri} isCurrent={key === current.key} />
      ))}
    </View>
  );
} satisfies PlaylistViewType;

interface PlaylistItemProps extends Omit<TrenixWorkoutPlaylistVideoViewProps, `${string}Spec`> {
  uri: string;
  isCurrent: boolean;
}

/** One that isn't the current item yet waits at its first frame, and tells that it is ready when its turn comes. */
function PlaylistItem({ uri, isCurrent, shouldPlay, onLoad, onReadyForDisplay, ...video }: PlaylistItemProps) {
  const [shown, setShown] = useState<{ uri: string; naturalSize: { width: number; height: number } }>();
  const isReady = isCurrent && shown?.uri === uri;
  const tellReady = useEffectEvent(() => {
    onLoad?.({ naturalSize: shown?.naturalSize });
    onReadyForDisplay?.({ naturalSize: shown?.naturalSize });
  });
  useEffect(() => {
    if (isReady) tellReady();
  }, [isReady]);
  return (
    <PlatformVideo
      {...(isCurrent && video)}
      source={uri}
      isLooping={video.isLooping}
      isMuted={!isCurrent || video.isMuted}
      shouldPlay={isCurrent && shouldPlay}
      style={[styles.filling, isCurrent && styles.current]}
      onReadyForDisplay={({ naturalSize }) => setShown({ uri, naturalSize })}
    />
  );
}

const styles = StyleSheet.create({ filling: { position: 'absolute', inset: 0 }, current: { zIndex: 1 } });
