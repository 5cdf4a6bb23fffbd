import { createDeviceStore } from '@/core/deviceStore';
import { keyValue } from '@/native/keyValue';

type StoredSettings<Settings> = Settings & {
  /** The stored settings have been read, or could not be. */
  loaded: boolean;
  /** Never fails. */
  load(): Promise<void>;
  /** Holds at once, and is stored. */
  set(change: Partial<Settings>): void;
};

interface Description<Settings> {
  /** Why they stay when another person signs in. */
  reason: string;
  storageKey: string;
  defaults: Settings;
  /** Puts right what an earlier version, or another one, may have stored. */
  mend?(stored: Settings): Settings;
}

/** A store of settings that belong to the device. All of them are written with every change. */
export function createStoredSettings<Settings extends object>({
  reason,
  storageKey,
  defaults,
  mend = (stored) => stored,
}: Description<Settings>) {
  type Store = StoredSettings<Settings>;
  const names = Object.keys(defaults);
  return createDeviceStore<Store>(reason, (set, get) => {
    const show = (settings: Partial<Settings>) => set(settings as Partial<Store>);
    /** Stands over what a slower `load` brings. */
    let changed: Partial<Settings> = {};
    return {
      ...defaults,
      loaded: false,

      load: async () => {
        if (get().loaded) return;
        try {
          const text = await keyValue.getItem(storageKey);
          if (text !== null) show({ ...mend({ ...defaults, ...(JSON.parse(text) as Partial<Settings>) }), ...changed });
        } catch {
          // The settings stay as they are.
        }
        set({ loaded: true } as Partial<Store>);
      },

      set: (change) => {
        changed = { ...changed, ...change };
        show(change);
        keyValue.setItem(storageKey, JSON.stringify(get(), names)).catch(() => {
          // The change still holds until the app ends.
        });
      },
    };
  });
}
