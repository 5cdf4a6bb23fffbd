/*
 * Holds the viewer's push categories in a store and brings them in line with the server. Loads and
 * changes both go through one edited copy, which writes into the store through `set`, while
 * `loading` and `saving` are set beside it. Every server answer passes `preferencesFrom` before it
 * counts.
 */
import { createAccountStore } from '@/core/accountStore';
import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { keep } from '@/core/cache/readThrough';
import { client } from '@/core/api/client';
import { persist } from '@/core/api/persist';
import { PUSH_DEFAULTS, type PushCategory, type PushPreferences } from '@/core/contract/notifications';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { read } from '@/core/api/fields';

const PATH = '/api/push/preferences/';

/**
 * Goes by the names in `PUSH_DEFAULTS`, so unknown fields of an answer are dropped and a missing
 * category becomes false, not its default.
 */
function preferencesFrom(answer: object): PushPreferences {
  const { value } = read(answer);
  const names = Object.keys(PUSH_DEFAULTS) as PushCategory[];
  return Object.fromEntries(names.map((name) => [name, Boolean(value(name))])) as unknown as PushPreferences;
}

interface PushPreferenceState extends PushPreferences {
  loading: boolean;
  /** The category whose change is on its way. */
  saving: PushCategory | null;
}

interface PushPreferenceActions {
  /** Rejects when there is neither a fresh nor a kept answer. */
  load(): Promise<void>;
  /** Shows at once. Rejects when the server refuses it, and the former value is back. */
  update(category: PushCategory, isOn: boolean): Promise<void>;
  reset(): void;
}

const initial: PushPreferenceState = { ...PUSH_DEFAULTS, loading: false, saving: null };

export const usePushPreferenceStore = createAccountStore<PushPreferenceState, PushPreferenceActions>(
  initial,
  ({ get, set }) => {
    const copy = createEditedCopy<PushPreferences>(PUSH_DEFAULTS, set);
    return {
      async load() {
        set({ loading: true });
        try {
          await copy.load<object>({ path: PATH }, (_, answer) => preferencesFrom(answer));
        } finally {
          set({ loading: false });
        }
      },

      async update(category, isOn) {
        const key = cacheKeyForRequest(PATH);
        set({ saving: category });
        try {
          const answer = await copy.edit({
            // Each answer has all categories, so they are changed one after another.
            subject: 'preferences',
            change: (shown) => ({ ...shown, [category]: isOn }),
            // Sends the one category alone, so the request says nothing of another change that
            // still waits.
            save: async () => (await persist(() => client.patch<object>(PATH, { [category]: isOn }))).data,
            accept: (_, answer) => preferencesFrom(answer),
          });
          // Keeps the server's answer to the change, so a later load without reception doesn't
          // bring back the value from before it.
          keep(key, answer, CACHE_TTL.medium);
        } finally {
          // A second change may have begun meanwhile. After `likes` and then `messages`, `saving`
          // is 'messages', and the end of `likes` must not clear it.
          if (get().saving === category) set({ saving: null });
        }
      },

      reset: () => {
        // The copy has to go back as well, or its old values would remain beneath the store's.
        copy.update(() => PUSH_DEFAULTS);
        set(initial);
      },
    };
  },
);
