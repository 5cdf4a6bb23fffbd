import { useCallback } from 'react';
import { useFocusEffect } from 'expo-router';

import { getIsOnline, subscribeConnectivity } from '@/core/connectivity';
import { lifecycle } from '@/native/lifecycle';

/**
 * Loads when the screen comes to show, when the connection is back and when the phone comes out of the pocket, and again
 * some time after each answer: one that is slow never has others pile up behind it. Both need to stay the same.
 */
export function usePolling(load: () => Promise<unknown>, pauseMs: number): void {
  useFocusEffect(
    useCallback(() => {
      let timer: ReturnType<typeof setTimeout>;
      let isLoading = false;
      /** The request under way may have been lost while the phone slept. */
      let isWantedAgain = false;
      let isOver = false;
      const poll = async () => {
        isWantedAgain = isLoading;
        if (isLoading) return;
        isLoading = true;
        clearTimeout(timer);
        await load().catch(() => {});
        isLoading = false;
        if (!isOver) timer = setTimeout(pollIfWanted, isWantedAgain ? 0 : pauseMs);
      };
      const pollIfWanted = () => {
        if (lifecycle.current() === 'active' && getIsOnline()) void poll();
      };
      // Without reception there may still be a kept answer.
      void poll();
      const stops = [subscribeConnectivity(pollIfWanted), lifecycle.subscribe(pollIfWanted)];
      return () => {
        isOver = true;
        clearTimeout(timer);
        stops.forEach((stop) => stop());
      };
    }, [load, pauseMs]),
  );
}
