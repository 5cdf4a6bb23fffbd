import { useContext } from 'react';
import { BottomTabBarHeightContext } from 'expo-router/js-tabs';

import { TAB_BAR_CLEARANCE } from './tabs/barGeometry';
import { space } from './theme';
import { useInsets } from './widgets/look/useInsets';

/** What a scrolling screen leaves free below its content: the phone's own bar, the tab bar where there is one, air. */
export function useBottomSpace(air: number = space.xxl): number {
  const isUnderTabBar = useContext(BottomTabBarHeightContext) !== undefined;
  return useInsets().bottom + (isUnderTabBar ? TAB_BAR_CLEARANCE : 0) + air;
}
