import { View } from 'react-native';

import type { RootView as RootViewType } from './types';

// Gestures need nothing at the root here, and their library would weigh on the first screen.
export const RootView = View satisfies RootViewType;
