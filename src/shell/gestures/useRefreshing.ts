/*
 * Runs `onRefresh` and tracks whether it is under way; a `refreshing` given by the caller, even
 * false, wins over that state.
 */
import { useState } from 'react';

import type { RefreshControlProps } from './RefreshControl.types';

/** Whether a refresh runs, and what starts one. */
export function useRefreshing({ onRefresh, refreshing }: Pick<RefreshControlProps, 'onRefresh' | 'refreshing'>) {
  const [isRunning, setIsRunning] = useState(false);
  const refresh = async () => {
    setIsRunning(true);
    try {
      await onRefresh();
    } catch (error) {
      // Swallowed here, so that the state below is reset after a failure too.
      console.warn('Refreshing failed', error);
    }
    setIsRunning(false);
  };
  return { refreshing: refreshing ?? isRunning, refresh };
}
