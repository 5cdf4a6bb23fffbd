import { Image } from 'react-native';

import type { GetImageSize } from './types';

// Phones and browsers share this one.
export const getImageSize = ((uri) =>
  new Promise((resolve, reject) =>
    Image.getSize(uri, (width, height) => resolve({ width, height }), reject),
  )) satisfies GetImageSize;
