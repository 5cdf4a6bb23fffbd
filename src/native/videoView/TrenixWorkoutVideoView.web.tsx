/*
 * Renders the browser's video element, handing `sourceUri` on as `uri` and all other props
 * unchanged.
 */
import type { TrenixWorkoutVideoView as VideoViewType, TrenixWorkoutVideoViewProps } from './types';
import { VideoElement } from './VideoElement';

export const TrenixWorkoutVideoView = function TrenixWorkoutVideoView({
  sourceUri,
  ...video
}: TrenixWorkoutVideoViewProps) {
  return <VideoElement {...video} uri={sourceUri} />;
} satisfies VideoViewType;
