import { useEffect } from 'react';
import { useNavigationContainerRef, usePathname, useSegments } from 'expo-router';

import { rememberAddressGroup } from '@/native/addressGroup';

import { navigationSoFar } from '../navigation';
import { useFirstEntry } from './useFirstEntry';

interface NavigationState {
  routes: { key?: string; name: string; state?: NavigationState }[];
  /** Of the tab bar: every visit, the present one last. */
  history?: unknown[];
}

/** The screens that lie over each other, below the router's own root. */
const stackOf = (state: NavigationState | undefined): NavigationState['routes'] => {
  const routes = state?.routes ?? [];
  return routes[0]?.name === '__root' ? stackOf(routes[0].state) : routes;
};

function findFormerSection(state: NavigationState | undefined): string | undefined {
  const sections = stackOf(state).at(-1)?.state;
  const visit = sections?.history?.at(-2) as { key: string } | undefined;
  const former = sections?.routes.find(({ key }) => key === visit?.key);
  return former && `/(tabs)/${former.name.replace(/\/index$/, '')}`;
}

/** Lets a browser's back button and reload lead where a phone's user would expect. */
export function useBrowserHistory(): void {
  const path = usePathname();
  const group = useSegments()[0];
  useEffect(() => {
    rememberAddressGroup(path, group);
    if (group === '(tabs)') navigationSoFar.hasShownSection = true;
  }, [path, group]);

  useFirstEntry();
  const navigation = useNavigationContainerRef();
  useEffect(() => {
    navigationSoFar.depth = () => stackOf(navigation.getRootState()).length;
    navigationSoFar.formerSection = () => findFormerSection(navigation.getRootState());
  }, [navigation]);
}
