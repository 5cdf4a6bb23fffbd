import { fitWithin } from './fitWithin';
import type { PhotoResizer } from './types';

export const photoResizer = {
  isAvailable: () => true,
  async resize(uri, { longestSide, quality }) {
    // It comes upright, however the camera was held.
    const photo = await createImageBitmap(await (await fetch(uri)).blob());
    const { width, height } = fitWithin(longestSide, photo);
    const canvas = new OffscreenCanvas(width, height);
    const drawing = canvas.getContext('2d')!;
    // A JPEG has no transparent parts: they would turn black.
    drawing.fillStyle = 'white';
    drawing.fillRect(0, 0, width, height);
    drawing.imageSmoothingQuality = 'high';
    drawing.drawImage(photo, 0, 0, width, height);
    photo.close();
    return URL.createObjectURL(await canvas.convertToBlob({ type: 'image/jpeg', quality }));
  },
} satisfies PhotoResizer;
