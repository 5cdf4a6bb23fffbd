import { useEffect } from 'react';
import { router, useNavigationContainerRef } from 'expo-router';

import { runAfterFirstScreen } from '../firstScreen';

interface NavigationState {
  /** False once the navigator of this state is there. */
  stale?: boolean;
  index?: number;
  routes: { name: string; state?: NavigationState }[];
}

/** Whether the screen that an address leads to is there, with every navigator around it. */
function hasArrived(state: NavigationState | undefined): boolean {
  if (!state || state.stale !== false) return false;
  const route = state.routes[state.index ?? 0];
  const isGroup = route?.name === '__root' || route?.name.startsWith('(');
  return !isGroup || hasArrived(route?.state);
}

/** What can lead to another screen. */
const INPUTS = ['pointerup', 'keydown'];

/**
 * The history only learns of the screen that the app started with when that screen changes. So it changes once, by nothing;
 * otherwise the first step elsewhere would take its place, and going back would leave the app. That draws the whole
 * app again, so it waits until there is time for it, or no more time.
 */
export function useFirstEntry(): void {
  const navigation = useNavigationContainerRef();
  useEffect(() => {
    let isTime = false;
    let timer: ReturnType<typeof setTimeout>;
    const enter = () => {
      if (!hasArrived(navigation.getRootState())) return;
      end();
      router.setParams({});
    };
    const stopWaiting = runAfterFirstScreen(() => {
      isTime = true;
      enter();
    });
    // A slow screen: each navigator tells of its options when it appears, a moment before its state can be read.
    const stopListening = navigation.addListener('options', () => {
      clearTimeout(timer);
      if (isTime) timer = setTimeout(enter);
    });
    for (const input of INPUTS) window.addEventListener(input, enter, { capture: true });
    const end = () => {
      stopWaiting();
      stopListening();
      clearTimeout(timer);
      for (const input of INPUTS) window.removeEventListener(input, enter, { capture: true });
    };
    return end;
  }, [navigation]);
}
