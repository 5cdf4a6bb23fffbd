import { requireNativeView, requireOptionalNativeModule } from 'expo';

import { PlatformVideo } from './PlatformVideo';
import type { TrenixWorkoutVideoView as VideoViewType, TrenixWorkoutVideoViewProps } from './types';

const MODULE = 'AndroidNativeCamera';

function findView(): VideoViewType {
  if (requireOptionalNativeModule(MODULE)) return requireNativeView(MODULE, 'TrenixWorkoutVideoView');
  console.warn(`This build has no native module ${MODULE}: videos play in the platform's own player`);
  return function StandIn({ sourceUri, ...video }: TrenixWorkoutVideoViewProps) {
    return <PlatformVideo {...video} source={{ uri: sourceUri }} />;
  };
}

export const TrenixWorkoutVideoView = findView();
