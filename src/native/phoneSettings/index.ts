import { Linking } from 'react-native';

import type { MaybePhoneSettings } from './types';

export const phoneSettings: MaybePhoneSettings = {
  openForApp: () => Linking.openSettings(),
  openForHealth: async () => (await import('react-native-health-connect')).openHealthConnectSettings(),
};
