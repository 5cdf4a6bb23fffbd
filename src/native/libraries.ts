import { TurboModuleRegistry } from 'react-native';

/**
 * Whether this build of the app has the native half of a library. Ask before importing one that looks for it as soon as
 * it loads: the app would end there.
 */
export const hasNativeHalf = (nativeModule: string): boolean => TurboModuleRegistry.get(nativeModule) !== null;
