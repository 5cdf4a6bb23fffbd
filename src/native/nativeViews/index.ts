/*
 * Looks up native views through Expo; without the global `expo` object the config is undefined
 * instead of an error.
 */
import { requireNativeView } from 'expo';

import type { NativeViews } from './types';

interface ExpoHost {
  getViewConfig(moduleName: string, viewName: string): object | null;
}

export const nativeViews = {
  getViewConfig: (moduleName, viewName) =>
    (globalThis as { expo?: ExpoHost }).expo?.getViewConfig(moduleName, viewName),
  getView: requireNativeView,
} satisfies NativeViews;
