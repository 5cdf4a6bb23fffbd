import { useEffect } from 'react';
import { router, useNavigationContainerRef, usePathname, useSegments } from 'expo-router';

import { rememberAddressGroup } from '@/native/addressGroup';

import { navigationSoFar } from '../navigation';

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

/** The screens that lie over each other, below the router's own root. */
const stackOf = (state: NavigationState | undefined): NavigationState['routes'] => {
  const routes = state?.routes ?? [];
  return routes[0]?.name === '__root' ? stackOf(routes[0].state) : routes;
};

/** Lets a browser's back button and reload lead where a phone's user would expect. */
export function useBrowserHistory(): void {
  const path = usePathname();
  const group = useSegments()[0];
  useEffect(() => {
    rememberAddressGroup(path, group);
    if (group === '(tabs)') navigationSoFar.hasShownSection = true;
  }, [path, group]);

  // The history only learns of the screen that the app started with when that screen changes. So it changes once, by
  // nothing; otherwise the first step elsewhere would take its place, and going back would leave the app.
  const navigation = useNavigationContainerRef();
  useEffect(() => {
    navigationSoFar.depth = () => stackOf(navigation.getRootState()).length;
  }, [navigation]);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    // Each navigator tells of its options when it appears, a moment before its state can be read.
    const stop = navigation.addListener('options', () => {
      clearTimeout(timer);
      timer = setTimeout(() => {
        if (!hasArrived(navigation.getRootState())) return;
        stop();
        router.setParams({});
      });
    });
    return () => {
      stop();
      clearTimeout(timer);
    };
  }, [navigation]);
}
