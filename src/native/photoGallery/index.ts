import { Asset, requestPermissionsAsync } from 'expo-media-library';

import type { PhotoGallery } from './types';

export const photoGallery: PhotoGallery = {
  requestWrite: async () => (await requestPermissionsAsync(true)).granted,
  save: async ({ uri }) => {
    await Asset.create(uri);
  },
};
