import { useRef } from 'react';
import type { View } from 'react-native';

import type { UseCoveredByKeyboard } from './useCoveredByKeyboard.types';

const onLayout = () => {};

/** The browser brings the field that is being typed in into sight by itself. */
export const useCoveredByKeyboard: UseCoveredByKeyboard = () => ({
  measured: { ref: useRef<View>(null), onLayout },
  covered: 0,
});
