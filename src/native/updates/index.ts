import { requireOptionalNativeModule } from 'expo';

import type { Updates } from './types';

/** The update library's own names. */
interface UpdatesModule {
  isEnabled?: boolean;
  isEmbeddedLaunch?: boolean;
  updateId?: string | null;
  commitTime?: string | null;
  channel?: string | null;
  runtimeVersion?: string | null;
}

/** A build without the library never updates itself. */
const phone = requireOptionalNativeModule<UpdatesModule>('ExpoUpdates');

export const updates: Updates = {
  isEnabled: phone?.isEnabled ?? false,
  isEmbeddedLaunch: phone?.isEmbeddedLaunch ?? true,
  updateId: phone?.updateId || null,
  createdAt: phone?.commitTime || null,
  channel: phone?.channel || null,
  runtimeVersion: phone?.runtimeVersion || null,
};
export { buildConfig } from './buildConfig';
