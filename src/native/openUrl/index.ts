import { Linking } from 'react-native';

import type { OpenUrl } from './types';

export const openUrl = (async (url) => void (await Linking.openURL(url))) satisfies OpenUrl;
