import { TurboModuleRegistry } from 'react-native';

/**
 * Whether this build of the app has the native half of a library. Ask before loading one that looks for it at once: the
 * app would end there.
 */
export const hasNativeHalf = (nativeModule: string): boolean => TurboModuleRegistry.get(nativeModule) !== null;
