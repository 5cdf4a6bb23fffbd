/*
 * Accepts each setting and does nothing, so shared code can call the setters without asking for
 * the platform.
 */
import type { SystemNavigationBar } from './types';

// A browser has no such bar.
const nothingToSet = async (_setting: string): Promise<void> => {};

export const navigationBar = {
  setVisibility: nothingToSet,
  setPosition: nothingToSet,
  setBehavior: nothingToSet,
  setBackgroundColor: nothingToSet,
  setBorderColor: nothingToSet,
  setButtonStyle: nothingToSet,
} satisfies SystemNavigationBar;
