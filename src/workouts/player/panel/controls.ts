import { nativeViews } from '@/native/nativeViews';
import type { NativeViews } from '@/native/nativeViews/types';

import { DrawnWorkoutPlayerControls } from './DrawnControls';
import { CONTROLS_MODULE, NATIVE_CONTROLS_VIEW_NAME } from './names';
import { createNativeWorkoutPlayerControls, type NativeControlsViewProps } from './NativeControls';
import './registerControlsView';

/** Whether this build brings a view of its own for the panel. */
export function hasNativeWorkoutPlayerControls(
  moduleName: string,
  host: Partial<Pick<NativeViews, 'getViewConfig'>> | undefined = nativeViews,
): boolean {
  try {
    return Boolean(host.getViewConfig?.(moduleName, NATIVE_CONTROLS_VIEW_NAME));
  } catch {
    return false;
  }
}

/** Chosen once, for as long as the app runs. */
export const WorkoutPlayerControls = hasNativeWorkoutPlayerControls(CONTROLS_MODULE)
  ? createNativeWorkoutPlayerControls(
      nativeViews.getView<NativeControlsViewProps>(CONTROLS_MODULE, NATIVE_CONTROLS_VIEW_NAME),
    )
  : DrawnWorkoutPlayerControls;
