import { createAccountStore } from '@/core/accountStore';
import { cacheKeyForRequest } from '@/core/cache/jsonCache';
import { readKept } from '@/core/cache/readThrough';
import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import { profileFromAnswer, type ProfileAnswer } from '@/core/profile/records';
import { useProfileStore } from '@/core/profile/store';

import { createOwnedCopy } from '@/health/ownedCopy';
import { sportsOf } from '@/health/sportsOf';
import {
  completeChoice,
  DEFAULT_ORDER,
  movePanel,
  panelsFor,
  recommendedHidden,
  type HomeHints,
  type HomePanelKey,
  type HomePanelPrefs,
} from './panels';
import { savePanels } from './savePanels';

interface HomePrefsState extends HomePanelPrefs {
  /** Whatever was stored has been looked for: nothing is rearranged by itself any more. */
  loaded: boolean;
}

/** Changes show at once and are then saved, on the device and, now or later, with the profile. */
interface HomePrefsActions {
  /** Reads the device's copy, else the profile's. Never rejects. */
  load(): Promise<void>;
  /** Arranges Home for somebody who hasn't done so on this device. Never rejects. */
  applyDefaults(hints: HomeHints, options?: { force?: boolean }): Promise<void>;
  /** Arranges it afresh for who the profile says they are. Rejects when that can't be asked. */
  applyRecommended(): Promise<void>;
  /** Shows a hidden panel, or hides a shown one. */
  toggle(key: HomePanelKey): void;
  /** Past so many of the panels that this person can have, upwards below 0. */
  moveBy(key: HomePanelKey, places: number): void;
}

const PROFILE = '/api/me/';

const copy = createOwnedCopy('homePrefs.v1', 'homePrefs.owner');

async function readCopy(): Promise<HomePanelPrefs | null> {
  try {
    const stored: unknown = JSON.parse((await copy.read()) ?? 'null');
    return typeof stored === 'object' && stored ? completeChoice(stored) : null;
  } catch {
    return null;
  }
}

export const useHomePrefsStore = createAccountStore<HomePrefsState, HomePrefsActions>(
  { order: DEFAULT_ORDER, hidden: [], loaded: false },
  ({ get, set, isCurrent }) => {
    /** From then on, nothing that is stored is newer. */
    let isKnown = false;

    const fetchProfile = async () => (await client.get<ProfileAnswer>(PROFILE)).data;

    const change = async (choice: Partial<HomePanelPrefs>) => {
      isKnown = true;
      set({ ...choice, loaded: true });
      const { order, hidden } = get();
      await Promise.allSettled([copy.write(JSON.stringify({ order, hidden })), savePanels({ order, hidden })]);
    };

    return {
      async load() {
        if (isKnown) return;
        const kept = await readCopy();
        if (isKnown || !isCurrent()) return;
        if (kept) {
          isKnown = true;
          set({ ...kept, loaded: true });
          return;
        }
        const show = (profile: unknown) => {
          const stored = read(profile).value('homePanels');
          const choice = typeof stored === 'object' && stored ? completeChoice(stored) : null;
          set({ ...choice, loaded: true });
          return choice;
        };
        // Whoever has never arranged it would otherwise wait for the server at each start.
        void readKept<ProfileAnswer>(cacheKeyForRequest(PROFILE)).then((entry) => {
          if (entry && !isKnown && isCurrent()) show(entry.value);
        });
        try {
          const profile = await fetchProfile();
          if (isKnown || !isCurrent()) return;
          isKnown = true;
          const choice = show(profile);
          if (choice) await copy.write(JSON.stringify(choice));
        } catch {
          // The next look at Home asks again.
        } finally {
          set({ loaded: true });
        }
      },

      async applyDefaults(hints, { force = false } = {}) {
        if ((!force && (await readCopy())) || !isCurrent()) return;
        await change({ order: DEFAULT_ORDER, hidden: recommendedHidden(hints) });
      },

      async applyRecommended() {
        const { fitnessGoal, nutritionTracking, primarySport } = profileFromAnswer(await fetchProfile());
        const hints = { sports: sportsOf(primarySport), nutritionTracking, fitnessGoal };
        await get().applyDefaults(hints, { force: true });
      },

      toggle(key) {
        const { hidden } = get();
        const others = hidden.filter((other) => other !== key);
        void change({ hidden: others.length < hidden.length ? others : [...hidden, key] });
      },

      moveBy(key, places) {
        const { order } = get();
        const listed = panelsFor(order, useProfileStore.getState().nutritionTracking);
        const moved = movePanel(order, listed, key, places);
        if (moved !== order) void change({ order: moved });
      },
    };
  },
);
