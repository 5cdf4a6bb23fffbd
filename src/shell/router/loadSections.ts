import { ctx as routeFiles } from 'expo-router/_ctx';

import { SCREENS } from '../tabs/barEntries';
import { untilQuiet } from './untilQuiet';

/** Has the tab bar's sections there before anybody opens them. One at a time, so that a tap never waits for it. */
export async function loadSections(): Promise<void> {
  for (const screen of Object.values(SCREENS)) {
    await untilQuiet();
    try {
      await routeFiles(`./(tabs)/${screen}.tsx`);
    } catch {
      // It is asked for again when somebody opens it.
    }
  }
}
