import type { PickVideo } from './types';

export const pickVideo = (() =>
  new Promise((resolve) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = 'video/*';
    input.addEventListener('cancel', () => resolve(null));
    input.addEventListener('change', () => {
      const file = input.files?.[0];
      resolve(file ? { uri: URL.createObjectURL(file), fileName: file.name, mimeType: file.type } : null);
    });
    input.click();
  })) satisfies PickVideo;
