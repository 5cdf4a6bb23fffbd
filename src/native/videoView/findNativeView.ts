import { requireNativeView, requireOptionalNativeModule } from 'expo';
import type { ComponentType } from 'react';

const MODULE = 'AndroidNativeCamera';

/** A view of the app's own module, or what stands in for it in a build without that module. */
export function findNativeView<Props>(name: string, standIn: ComponentType<Props>): ComponentType<Props> {
  if (requireOptionalNativeModule(MODULE)) return requireNativeView<Props>(MODULE, name);
  console.warn(`This build has no native module ${MODULE}: the platform's own player stands in for ${name}`);
  return standIn;
}
