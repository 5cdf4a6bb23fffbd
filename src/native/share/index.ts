import { isAvailableAsync, shareAsync } from 'expo-sharing';
import { Share as PhoneShare } from 'react-native';

import type { Share, ShareFile } from './types';

export const share: Share = async ({ message, url }) => {
  await PhoneShare.share(url ? { message, url } : { message });
  return 'offered';
};

export const shareFile: ShareFile = async ({ uri, mimeType }, title) => {
  if (!(await isAvailableAsync())) return 'unavailable';
  await shareAsync(uri, { mimeType, dialogTitle: title });
  return 'offered';
};
