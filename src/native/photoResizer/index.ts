import { requireOptionalNativeModule } from 'expo';

import { fitWithin } from './fitWithin';
import type { PhotoResizer } from './types';

export const photoResizer = {
  isAvailable: () => requireOptionalNativeModule('ExpoImageManipulator') !== null,
  // The phone's own dialog has cut a photo that is wanted square.
  async resize(uri, { longestSide, quality }) {
    // In a build without its native half, the library fails as soon as it is loaded.
    const { ImageManipulator, SaveFormat } = await import('expo-image-manipulator');
    const work = ImageManipulator.manipulate(uri);
    const photo = await work.renderAsync();
    const fitting = await work.resize(fitWithin(longestSide, photo)).renderAsync();
    const { uri: saved, width, height } = await fitting.saveAsync({ format: SaveFormat.JPEG, compress: quality });
    // Several photos in a row would otherwise fill the memory before the engine clears them away.
    for (const done of [work, photo, fitting]) done.release();
    return { uri: saved, width, height };
  },
} satisfies PhotoResizer;
