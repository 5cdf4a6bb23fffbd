import { Linking } from 'react-native';

import { BASE_URL } from '@/core/address';

/** The product's web site. Without the setting it is where the API is. */
const WEB_SITE = (process.env.EXPO_PUBLIC_WEB_URL || BASE_URL).replace(/\/+$/, '');

/** Opens a page of the web site beside the app. */
export function openWebPage(path: '/terms' | '/privacy'): void {
  Linking.openURL(WEB_SITE + path).catch((error: unknown) => console.warn(`Could not open ${path}`, error));
}
