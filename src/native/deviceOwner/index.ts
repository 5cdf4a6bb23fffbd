import { requireOptionalNativeModule } from 'expo';
import { Platform } from 'react-native';

import type { DeviceOwner } from './types';

const MODULE = 'ExpoLocalAuthentication';
const NOTHING_ENROLLED = 0;
/** Android 9 and 10. */
const WITHOUT_STRONG_OR_CODE = [28, 29];
const CANCELLED = ['user_cancel', 'app_cancel', 'system_cancel'];

interface PhoneModule {
  getEnrolledLevelAsync(): Promise<number>;
  authenticateAsync(options: object): Promise<{ success: boolean; error?: string }>;
}

function findModule(): PhoneModule {
  const found = requireOptionalNativeModule<PhoneModule>(MODULE);
  if (!found) throw new Error(`This build of the app can't ask for the screen lock: it lacks the module ${MODULE}.`);
  return found;
}

export const deviceOwner: DeviceOwner = {
  async confirm({ title, subtitle, description, cancelLabel, fallbackLabel }) {
    const phone = findModule();
    if ((await phone.getEnrolledLevelAsync()) === NOTHING_ENROLLED) return 'no lock';
    const { success, error = '' } = await phone.authenticateAsync({
      promptMessage: title,
      promptSubtitle: subtitle,
      promptDescription: description,
      cancelLabel,
      fallbackLabel,
      disableDeviceFallback: false,
      // The app would end where Android doesn't know the device's code beside the other.
      biometricsSecurityLevel: WITHOUT_STRONG_OR_CODE.includes(Number(Platform.Version)) ? 'weak' : 'strong',
      requireConfirmation: true,
    });
    if (success) return 'confirmed';
    return CANCELLED.includes(error) ? 'cancelled' : 'failed';
  },
};
