import { useCallback } from 'react';
import { useFocusEffect } from 'expo-router';

import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import { onSynced } from '../sync/store';

/** Calls `load` when the screen comes to show, and while it does, when the watch has brought another night. */
export function useReadinessUpkeep(load: () => unknown): void {
  useLoadWhenShown(load);
  useFocusEffect(useCallback(() => onSynced(load), [load]));
}
