import type { ComponentType } from 'react';
import type { ViewProps } from 'react-native';

/** Stands around the whole app, so that gestures work everywhere below it. */
export type RootView = ComponentType<ViewProps>;
