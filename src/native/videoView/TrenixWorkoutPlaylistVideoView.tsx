import { findNativeView } from './findNativeView';
import { PlatformVideo } from './PlatformVideo';
import { readSpec } from './playlistSpec';
import type { TrenixWorkoutPlaylistVideoViewProps } from './playlistView.types';

export const TrenixWorkoutPlaylistVideoView = findNativeView(
  'TrenixWorkoutPlaylistVideoView',
  function StandIn({ currentSpec, previousSpec, nextSpec, onLoad, ...video }: TrenixWorkoutPlaylistVideoViewProps) {
    const { key, uri } = readSpec(currentSpec);
    return <PlatformVideo key={key} {...video} source={{ uri }} />;
  },
);
