import type { ComponentType } from 'react';

/** Views that this build of the app brings along, by the module they belong to. */
export interface NativeViews {
  /** What is known of a view. Nothing where the build doesn't have it; throws where it has no views at all. */
  getViewConfig(moduleName: string, viewName: string): object | null | undefined;
  /** The view itself. Ask only for one that has a config. */
  getView<Props extends object>(moduleName: string, viewName: string): ComponentType<Props>;
}
