import { findNativeView } from './findNativeView';
import { PlatformVideo } from './PlatformVideo';
import type { TrenixWorkoutVideoViewProps } from './types';

export const TrenixWorkoutVideoView = findNativeView(
  'TrenixWorkoutVideoView',
  function StandIn({ sourceUri, ...video }: TrenixWorkoutVideoViewProps) {
    return <PlatformVideo {...video} source={{ uri: sourceUri }} />;
  },
);
