import { PlatformVideo } from './PlatformVideo';
import type { TrenixWorkoutVideoView as VideoViewType, TrenixWorkoutVideoViewProps } from './types';

export const TrenixWorkoutVideoView = function TrenixWorkoutVideoView({
  sourceUri,
  ...video
}: TrenixWorkoutVideoViewProps) {
  return <PlatformVideo {...video} source={{ uri: sourceUri }} />;
} satisfies VideoViewType;
