import { NavigationBar, setVisibilityAsync } from 'expo-navigation-bar';

import type { SystemNavigationBar } from './types';

// Since Android 15 the bar is see-through and lies over the app: the system has taken the other settings away.
const unavailable = async (_setting: string): Promise<void> => {
  throw new Error("This setting of the system's navigation bar no longer exists.");
};

export const navigationBar = {
  // The newer `NavigationBar.setHidden` skips what it was told before, even when something else hid the bar meanwhile.
  setVisibility: setVisibilityAsync,
  setButtonStyle: async (style) => NavigationBar.setStyle(style),
  setPosition: unavailable,
  setBehavior: unavailable,
  setBackgroundColor: unavailable,
  setBorderColor: unavailable,
} satisfies SystemNavigationBar;
