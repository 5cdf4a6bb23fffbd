import type { PhotoGallery } from './types';

/** Downloads, which a phone's gallery shows as well. */
export const photoGallery: PhotoGallery = {
  requestWrite: async () => true,
  save: async ({ uri, name }) => {
    const link = document.createElement('a');
    Object.assign(link, { href: uri, download: name });
    link.click();
  },
};
