import { launchImageLibraryAsync } from 'expo-image-picker';

import type { PickVideo } from './types';

export const pickVideo = (async ({ editing = false } = {}) => {
  const { assets } = await launchImageLibraryAsync({ mediaTypes: 'videos', allowsEditing: editing, quality: 1 });
  const video = assets?.[0];
  if (!video?.uri) return null;
  const { uri, width, height } = video;
  return {
    uri,
    width,
    height,
    fileName: video.fileName ?? undefined,
    mimeType: video.mimeType,
    durationMs: video.duration ?? undefined,
  };
}) satisfies PickVideo;
