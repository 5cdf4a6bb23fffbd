import { keyValue } from '@/native/keyValue';

import { createDeviceStore } from '../deviceStore';
import { inTurn } from '../inTurn';

const STORAGE_KEY = 'app_settings_v1';

/** Kinds of activity posts that can be hidden from the feed. */
export type FeedHiddenKind = 'run' | 'text' | 'achievement';

export interface AppSettings {
  /** A fling to the side switches the section or the day. */
  swipeTabsEnabled: boolean;
  feedHiddenKinds: FeedHiddenKind[];
}

interface SettingsStore extends AppSettings {
  /** The stored settings have been read, or could not be. */
  loaded: boolean;
  load(): Promise<void>;
  setSwipeTabsEnabled(enabled: boolean): Promise<void>;
  setFeedHiddenKinds(kinds: FeedHiddenKind[]): Promise<void>;
}

async function readStored(): Promise<Record<string, unknown>> {
  const text = await keyValue.getItem(STORAGE_KEY);
  return text === null ? {} : (JSON.parse(text) as Record<string, unknown>);
}

/** What was set since the app started. It stands over what a slower `load` brings. */
const changed: Partial<AppSettings> = {};

/** One after another, each over what the former one wrote, so that quick changes all reach the device. */
function persist(patch: Partial<AppSettings>): Promise<void> {
  Object.assign(changed, patch);
  return inTurn(STORAGE_KEY, async () => {
    try {
      await keyValue.setItem(STORAGE_KEY, JSON.stringify({ ...(await readStored()), ...patch }));
    } catch {
      // The setting still holds until the app ends.
    }
  });
}

export const useSettingsStore = createDeviceStore<SettingsStore>(
  'How the phone is used, whoever is signed in.',
  (set, get) => ({
    swipeTabsEnabled: true,
    feedHiddenKinds: [],
    loaded: false,

    load: async () => {
      if (get().loaded) return;
      try {
        const stored = await readStored();
        set({
          swipeTabsEnabled: (stored.swipeTabsEnabled as boolean | null | undefined) ?? true,
          feedHiddenKinds: Array.isArray(stored.feedHiddenKinds) ? stored.feedHiddenKinds : [],
          ...changed,
        });
      } catch {
        // Unreadable settings are the usual ones.
      }
      set({ loaded: true });
    },
    setSwipeTabsEnabled: (swipeTabsEnabled) => {
      set({ swipeTabsEnabled });
      return persist({ swipeTabsEnabled });
    },
    setFeedHiddenKinds: (feedHiddenKinds) => {
      set({ feedHiddenKinds });
      return persist({ feedHiddenKinds });
    },
  }),
);
