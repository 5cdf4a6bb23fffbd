import { keyValue } from '@/native/keyValue';

import { createAccountStore } from '../accountStore';
import { client } from '../api/client';
import { read } from '../api/fields';
import { persist } from '../api/persist';
import { useProfileStore } from '../profile/store';
import { getActiveViewerScope } from '../session/viewer';
import {
  DEFAULT_TABS,
  defaultLayout,
  moveInLayout,
  type NavKey,
  type NavTabKey,
  normalizeLayout,
  tabsFromLayout,
  toggleInLayout,
  validTabs,
} from './layout';

const PATH = '/api/me/';
/** The choice of a user whose account id isn't known yet. */
const NOBODYS_COPY = 'navTabs.v1';
const copyOf = (accountId: string | null) => (accountId === null ? NOBODYS_COPY : `navTabs.v2.${accountId}`);

interface NavPrefsState {
  /** The chosen sections, in the order of the bar. */
  tabs: NavTabKey[];
  /** The whole bar from left to right. */
  layout: NavKey[];
  accountId: string | null;
  /** A `load` has ended, with or without the server. */
  loaded: boolean;
  /** A change is on its way to the server. */
  saving: boolean;
}

interface NavPrefsActions {
  /** Shows what this device keeps for the account, then brings its choice from the server. Never rejects. */
  load(): Promise<void>;
  /** Like every change: shown at once; when the server refuses it, the former bar comes back and the call rejects. */
  toggleTab(key: NavTabKey): Promise<void>;
  /** One place to the left (-1) or to the right (1). */
  moveTab(key: NavKey, step: -1 | 1): Promise<void>;
  /** Without `syncServer` the choice stays on this device. */
  setTabs(tabs: readonly NavTabKey[], options?: { syncServer?: boolean }): Promise<void>;
  reset(): Promise<void>;
  /** Back to the defaults; what the device keeps for each account stays. */
  clearAccount(): void;
}

/** A choice as the server or the device keeps it; either half may be missing or out of date. */
interface KeptChoice {
  tabs: NavTabKey[] | null;
  layout?: unknown;
}

const INITIAL: NavPrefsState = {
  tabs: [...DEFAULT_TABS],
  layout: defaultLayout(DEFAULT_TABS),
  accountId: null,
  loaded: false,
  saving: false,
};

/** Nobody sees a chosen Nutrition tab while the food diary is off. */
function findShown(): (key: NavKey) => boolean {
  const { nutritionTracking } = useProfileStore.getState();
  return (key) => key !== 'nutrition' || nutritionTracking;
}

type Answer = Record<string, unknown>;

function choiceOf(answer: Answer): KeptChoice {
  const { value } = read(answer);
  return { tabs: validTabs(value('navigationTabs')), layout: value('navLayout') };
}

const accountIdOf = ({ id }: Answer): string | undefined => (id === null || id === undefined ? undefined : String(id));

/** The bar of the first choice, filled up from the second. */
function barFrom(choice: KeptChoice, other: KeptChoice | null): NavKey[] {
  const tabs = choice.tabs ?? other?.tabs ?? DEFAULT_TABS;
  return normalizeLayout(choice.layout ?? other?.layout ?? defaultLayout(tabs), tabs);
}

const bar = (layout: NavKey[]) => ({ layout, tabs: tabsFromLayout(layout) });

async function readCopy(accountId: string | null): Promise<KeptChoice | null> {
  try {
    const kept: unknown = JSON.parse((await keyValue.getItem(copyOf(accountId))) ?? 'null');
    // Earlier versions kept the bare list of tabs.
    const { tabs, layout } = (Array.isArray(kept) ? { tabs: kept } : (kept ?? {})) as Record<string, unknown>;
    const valid = validTabs(tabs);
    return valid && { tabs: valid, layout: Array.isArray(layout) ? layout : undefined };
  } catch {
    return null;
  }
}

/** What the device keeps for the signed-in account, whose id is known before the server has answered. */
async function readViewersCopy(): Promise<KeptChoice | null> {
  const id = /^user:(.+)$/.exec(getActiveViewerScope())?.[1];
  return id === undefined ? null : readCopy(id);
}

async function writeCopy(accountId: string | null, layout: NavKey[]): Promise<void> {
  try {
    await keyValue.setItem(copyOf(accountId), JSON.stringify(bar(layout)));
    if (accountId !== null) await keyValue.removeItem(NOBODYS_COPY);
  } catch {
    // The copy only helps out where the server's choice is missing.
  }
}

/** Sends a bar to the server and gives what the server made of it. */
async function saveLayout(sent: NavKey[]): Promise<{ layout: NavKey[]; accountId?: string }> {
  const choice = { navigationTabs: tabsFromLayout(sent), navLayout: sent };
  const { data } = await persist(() => client.patch<Answer>(PATH, choice));
  return {
    layout: barFrom(choiceOf(data), { tabs: tabsFromLayout(sent), layout: sent }),
    accountId: accountIdOf(data),
  };
}

export const useNavPrefsStore = createAccountStore<NavPrefsState, NavPrefsActions>(
  INITIAL,
  ({ get, set, isCurrent }) => {
    /** Another object after each `clearAccount`, so that a load which began before it changes nothing. */
    let account = {};

    const commit = async (layout: NavKey[] | null): Promise<void> => {
      if (!layout) return;
      const before = get();
      const show = (shown: NavKey[], accountId = get().accountId) => {
        // Once another change is shown, this one's answer no longer counts.
        if (get().layout !== layout) return;
        set({ ...bar(shown), accountId });
        void writeCopy(accountId, shown);
      };

      set({ ...bar(layout), saving: true });
      void writeCopy(before.accountId, layout);
      try {
        const saved = await saveLayout(layout);
        show(saved.layout, saved.accountId);
      } catch (error) {
        show(before.layout);
        throw error;
      } finally {
        set({ saving: false });
      }
    };

    return {
      load: async () => {
        const loadedAccount = account;
        const isSameAccount = () => loadedAccount === account && isCurrent();
        // The bar must not change under the thumb when a slow answer arrives.
        const kept = await readViewersCopy();
        if (kept && isSameAccount() && get().layout === INITIAL.layout) set(bar(barFrom(kept, null)));
        const before = get();
        // The answer may be older than a change that is being saved, or was made since.
        const isUnchanged = () => isSameAccount() && !before.saving && get().layout === before.layout;
        try {
          const { data } = await client.get<Answer>(PATH);
          const accountId = accountIdOf(data);
          if (accountId === undefined) throw new Error('Profile response is missing an account id.');
          const choice = choiceOf(data);
          const copy = await readCopy(accountId);
          let layout = barFrom(choice, copy);
          if (!choice.tabs) {
            // The account has no choice yet: it gets the one that this device made for it.
            layout = barFrom(copy ?? { tabs: null }, await readCopy(null));
            if (isUnchanged()) ({ layout } = await saveLayout(layout));
          }
          if (isSameAccount()) set({ accountId });
          if (!isUnchanged()) return;
          set(bar(layout));
          void writeCopy(accountId, layout);
        } catch {
          // The bar stays as it is.
        } finally {
          if (isSameAccount()) set({ loaded: true });
        }
      },

      toggleTab: async (key) => {
        const { saving, layout } = get();
        if (!saving) await commit(toggleInLayout(layout, key, findShown()));
      },

      moveTab: async (key, step) => {
        const { saving, layout } = get();
        if (!saving) await commit(moveInLayout(layout, key, step, findShown()));
      },

      setTabs: async (wanted, { syncServer = true } = {}) => {
        const tabs = validTabs(wanted);
        if (!tabs) return;
        const layout = defaultLayout(tabs);
        if (syncServer) return commit(layout);
        set(bar(layout));
        await writeCopy(get().accountId, layout);
      },

      reset: () => get().setTabs(DEFAULT_TABS),

      clearAccount: () => {
        account = {};
        set(INITIAL);
      },
    };
  },
);
