import { createAccountStore } from '@/core/accountStore';
import { client } from '@/core/client';
import { getActiveViewerScope } from '@/core/viewer';
import { keyValue } from '@/native/keyValue';

import { DEFAULT_ORDER, type HomeHints, type HomePanelKey, recommendedHidden } from './panels';

/** One choice a device. Whose it is stands beside it: for anybody else it doesn't exist. */
const CHOICE_KEY = 'homePrefs.v1';
const OWNER_KEY = 'homePrefs.owner';

interface HomePrefsState {
  order: HomePanelKey[];
  hidden: HomePanelKey[];
}

interface HomePrefsActions {
  /** Arranges Home for somebody who hasn't done so on this device. Never rejects. */
  applyDefaults(hints: HomeHints, options?: { force?: boolean }): Promise<void>;
}

async function hasChoice(): Promise<boolean> {
  try {
    return (await keyValue.getItem(OWNER_KEY)) === getActiveViewerScope() && !!(await keyValue.getItem(CHOICE_KEY));
  } catch {
    return false;
  }
}

async function keepChoice(choice: HomePrefsState): Promise<void> {
  // In this order, so that a choice is never taken for somebody else's.
  await keyValue.removeItem(CHOICE_KEY);
  await keyValue.setItem(OWNER_KEY, getActiveViewerScope());
  await keyValue.setItem(CHOICE_KEY, JSON.stringify(choice));
}

export const useHomePrefsStore = createAccountStore<HomePrefsState, HomePrefsActions>(
  { order: [...DEFAULT_ORDER], hidden: [] },
  ({ set, isCurrent }) => ({
    async applyDefaults(hints, { force = false } = {}) {
      if ((!force && (await hasChoice())) || !isCurrent()) return;
      const choice = { order: [...DEFAULT_ORDER], hidden: recommendedHidden(hints) };
      set(choice);
      // Either copy serves without the other.
      await Promise.allSettled([keepChoice(choice), client.patch('/api/me/', { homePanels: choice })]);
    },
  }),
);
