import Constants from 'expo-constants';

// The build configuration. The router brings this package into the browser's first load anyway.
const config = Constants.expoConfig;

export const appVersion = config?.version ?? '';
export const runtimeVersion = typeof config?.runtimeVersion === 'string' ? config.runtimeVersion : '';
