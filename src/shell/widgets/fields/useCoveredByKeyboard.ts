import { useCallback, useEffect, useRef, useState } from 'react';
import type { View } from 'react-native';

import { keyboard } from '@/native/keyboard';

import type { UseCoveredByKeyboard } from './useCoveredByKeyboard.types';

// React Native's own view for it takes every screen to begin at the top of the window, where a banner may stand.
export const useCoveredByKeyboard: UseCoveredByKeyboard = () => {
  const view = useRef<View>(null);
  const [covered, setCovered] = useState(0);
  const measure = useCallback(
    () => view.current?.measureInWindow((x, y, width, height) => setCovered(Math.max(0, y + height - keyboard.top()))),
    [],
  );
  useEffect(() => keyboard.subscribe(measure), [measure]);
  return { measured: { ref: view, onLayout: measure }, covered };
};
