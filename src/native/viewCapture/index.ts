import { captureRef, releaseCapture } from 'react-native-view-shot';

import { files } from '../files';
import type { CaptureView } from './types';

export const captureView: CaptureView = async (view, { width, height, name }) => {
  const taken = await captureRef(view, { width, height, format: 'png', quality: 1, result: 'tmpfile' });
  // The library may leave it on the phone's outer storage, from which nothing can be handed to another app.
  const uri = `${files.cacheFolder}${name}`;
  await files.copy(taken.startsWith('file://') ? taken : `file://${taken}`, uri);
  releaseCapture(taken);
  return { uri, name };
};
