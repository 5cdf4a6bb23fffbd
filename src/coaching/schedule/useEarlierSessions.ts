import { useCallback, useState } from 'react';

import type { LocalDate } from '@/core/localDate';
import { logFailure } from '@/core/logFailure';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import { useCoachingStore } from '../store';
import { recentSince } from '../sync/recentSessions';

const nothing = () => {};

/**
 * Loads what was long ago whenever somebody turns to it, by the week that shows or the chosen day. `isKnown` says whether
 * the sessions of that day are there: false when they were asked for in vain, undefined while they are on their way.
 */
export function useEarlierSessions(firstDay: LocalDate, day: LocalDate) {
  const areThere = useCoachingStore((store) => store.knowsEarlierCoachSessions);
  const [hasFailed, setHasFailed] = useState(false);
  const load = useCallback(async () => {
    setHasFailed(false);
    try {
      await useCoachingStore.getState().loadEarlierCoachSessions();
    } catch (error) {
      logFailure('Failed to load earlier sessions', error);
      setHasFailed(true);
    }
  }, []);
  const since = recentSince();
  useLoadWhenShown(firstDay < since || day < since ? load : nothing);
  const isKnown = areThere || day >= since || (hasFailed ? false : undefined);
  return { isKnown, load };
}
