import type { ComponentType } from 'react';

export const browserViews = new Map<string, ComponentType<never>>();

export const nameOf = (moduleName: string, viewName: string) => `${moduleName}.${viewName}`;

/** Lets a component of the app stand for a view of a native module while it runs in a browser. */
export function registerBrowserView<Props extends object>(
  moduleName: string,
  viewName: string,
  component: ComponentType<Props>,
): void {
  browserViews.set(nameOf(moduleName, viewName), component as ComponentType<never>);
}
