import { useCallback } from 'react';
import { useFocusEffect } from 'expo-router';

import { lifecycle } from '@/native/lifecycle';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import { onSynced } from '../sync/store';

/**
 * Calls `load` when the screen comes to show, and while it does, whenever the app comes back to the front, perhaps on
 * another day, and when the watch has brought another night. It has to stay the same.
 */
export function useReadinessUpkeep(load: () => unknown): void {
  useLoadWhenShown(load);
  useFocusEffect(
    useCallback(() => {
      const stops = [
        lifecycle.subscribe((state) => {
          if (state === 'active') load();
        }),
        onSynced(load),
      ];
      return () => stops.forEach((stop) => stop());
    }, [load]),
  );
}
