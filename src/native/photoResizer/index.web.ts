import { fitWithin } from './fitWithin';
import type { PhotoResizer } from './types';

export const photoResizer = {
  isAvailable: () => true,
  async resize(uri, { longestSide, quality, square = false }) {
    // It comes upright, however the camera was held.
    const photo = await createImageBitmap(await (await fetch(uri)).blob());
    const side = Math.min(photo.width, photo.height);
    const part = square ? { width: side, height: side } : { width: photo.width, height: photo.height };
    const { width, height } = fitWithin(longestSide, part);
    const canvas = new OffscreenCanvas(width, height);
    const drawing = canvas.getContext('2d')!;
    // A JPEG has no transparent parts: they would turn black.
    drawing.fillStyle = 'white';
    drawing.fillRect(0, 0, width, height);
    drawing.imageSmoothingQuality = 'high';
    const [left, top] = [(photo.width - part.width) / 2, (photo.height - part.height) / 2];
    drawing.drawImage(photo, left, top, part.width, part.height, 0, 0, width, height);
    photo.close();
    return { uri: URL.createObjectURL(await canvas.convertToBlob({ type: 'image/jpeg', quality })), width, height };
  },
} satisfies PhotoResizer;
