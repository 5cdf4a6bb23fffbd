import { captureRef } from 'react-native-view-shot';

import type { CaptureView } from './types';

export const captureView: CaptureView = async (view, { width, height, name }) => {
  const fileName = name.replace(/\.png$/, '');
  const path = await captureRef(view, { width, height, fileName, format: 'png', quality: 1, result: 'tmpfile' });
  return { uri: path.startsWith('file://') ? path : `file://${path}`, name };
};
