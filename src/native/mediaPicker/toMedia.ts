/*
 * Translates the picker's assets into the app's own shape, with undefined in place of null.
 */
import type { ImagePickerAsset } from 'expo-image-picker';

import type { PickedMedia } from './types';

export const toFile = ({ uri, width, height, fileName, mimeType, duration }: ImagePickerAsset) => ({
  uri,
  width,
  height,
  fileName: fileName ?? undefined,
  mimeType,
  durationMs: duration ?? undefined,
});

/**
 * Whatever isn't typed 'video', even without a type, counts as an image.
 */
export const toMedia = (asset: ImagePickerAsset): PickedMedia => ({
  ...toFile(asset),
  type: asset.type === 'video' ? 'video' : 'image',
});
