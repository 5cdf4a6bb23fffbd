import { isAvailableAsync, shareAsync } from 'expo-sharing';
import { Linking } from 'react-native';

import type { OpenPdf } from './types';

export const openPdf = (async (uri) => {
  if (/^https?:/i.test(uri)) return void (await Linking.openURL(uri));
  // Other apps can't read the app's own files unless they are handed over.
  if (!(await isAvailableAsync())) throw new Error('Nothing on this phone opens documents.');
  await shareAsync(uri, { mimeType: 'application/pdf' });
}) satisfies OpenPdf;
