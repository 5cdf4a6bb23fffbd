import { Linking } from 'react-native';

import { WEB_SITE } from '@/core/api/address';

/** Opens a page of the web site beside the app. */
export function openWebPage(path: '/terms' | '/privacy'): void {
  Linking.openURL(WEB_SITE + path).catch((error: unknown) => console.warn(`Could not open ${path}`, error));
}
