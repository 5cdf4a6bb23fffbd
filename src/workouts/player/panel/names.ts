/** The app's own module, where the build has it. */
export const CONTROLS_MODULE = 'AndroidNativeCamera';
export const NATIVE_CONTROLS_VIEW_NAME = 'TrenixWorkoutControlsView';
