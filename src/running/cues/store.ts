import { createDeviceStore } from '@/core/deviceStore';
import { keyValue } from '@/native/keyValue';

/** What is said during a run, and how it is tracked. */
export interface AudioCueSettings {
  /** Say what happens: start, pause, resume, save. */
  events: boolean;
  /** Say distance and pace. */
  splits: boolean;
  /** Say when the pace leaves a session's target. */
  paceAlerts: boolean;
  /** Kilometres from one distance update to the next. */
  feedbackKm: number;
  volume: 'normal' | 'quiet';
  /** Seconds before the start; 0 is none. */
  countdownS: number;
  /** The clock stops while the runner does. */
  autoPause: boolean;
}

interface AudioCuesStore extends AudioCueSettings {
  /** The stored settings have been read, or could not be. */
  loaded: boolean;
  load(): Promise<void>;
  set(change: Partial<AudioCueSettings>): void;
}

const STORAGE_KEY = 'audioCues.v1';

const defaults: AudioCueSettings = {
  events: true,
  splits: true,
  paceAlerts: true,
  feedbackKm: 1,
  volume: 'normal',
  countdownS: 3,
  autoPause: false,
};
const names = Object.keys(defaults) as (keyof AudioCueSettings)[];

/** Read it at the moment of use, so that a change holds for a run under way. */
export const useAudioCuesStore = createDeviceStore<AudioCuesStore>(
  'How the phone talks during a run, whoever is signed in.',
  (set, get) => {
    /** Stands over what a slower `load` brings. */
    let changed: Partial<AudioCueSettings> = {};
    return {
      ...defaults,
      loaded: false,

      load: async () => {
        if (get().loaded) return;
        try {
          const text = await keyValue.getItem(STORAGE_KEY);
          if (text !== null) set({ ...defaults, ...(JSON.parse(text) as Partial<AudioCueSettings>), ...changed });
        } catch {
          // The settings stay as they are.
        }
        set({ loaded: true });
      },

      set: (change) => {
        changed = { ...changed, ...change };
        set(change);
        const text = JSON.stringify(get(), names);
        keyValue.setItem(STORAGE_KEY, text).catch(() => {
          // The change still holds until the app ends.
        });
      },
    };
  },
);
