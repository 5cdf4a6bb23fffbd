import { Share as PhoneShare } from 'react-native';

import type { Share } from './types';

export const share: Share = async ({ message, url }) => {
  await PhoneShare.share(url ? { message, url } : { message });
  return 'offered';
};
