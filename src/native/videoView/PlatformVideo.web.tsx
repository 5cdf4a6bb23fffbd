import { View } from 'react-native';

import type { PlatformVideo as PlatformVideoType, PlatformVideoProps } from './platformVideo.types';
import { VideoElement } from './VideoElement';

export const PlatformVideo = function PlatformVideo({ source, ...video }: PlatformVideoProps) {
  // Files of the app are addresses in the browser.
  const uri = typeof source === 'object' ? source?.uri : source;
  if (typeof uri !== 'string' || uri === '') return <View style={video.style} />;
  return <VideoElement {...video} uri={uri} />;
} satisfies PlatformVideoType;
