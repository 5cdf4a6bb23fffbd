/*
 * Answers from the map that `registerBrowserView` fills, so a component must be registered before
 * its view is looked up.
 */
import type { ComponentType } from 'react';

import { browserViews, nameOf } from './browserViews';
import type { NativeViews } from './types';

export const nativeViews = {
  getViewConfig: (moduleName, viewName) => browserViews.get(nameOf(moduleName, viewName)),
  getView: <Props extends object>(moduleName: string, viewName: string) =>
    browserViews.get(nameOf(moduleName, viewName)) as ComponentType<Props>,
} satisfies NativeViews;
