import Constants from 'expo-constants';

import type { BuildConfig } from './types';

const config = Constants.expoConfig;
const channel: unknown = config?.updates?.requestHeaders?.['expo-channel-name'];

export const buildConfig: BuildConfig = {
  appVersion: config?.version ?? null,
  versionCode: config?.android?.versionCode ?? null,
  runtimeVersion: config?.runtimeVersion ?? null,
  channel: typeof channel === 'string' ? channel : null,
};
