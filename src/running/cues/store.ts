import { createStoredSettings } from '../storedSettings';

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

/** Read it at the moment of use, so that a change holds for a run under way. */
export const useAudioCuesStore = createStoredSettings<AudioCueSettings>({
  reason: 'How the phone talks during a run, whoever is signed in.',
  storageKey: 'audioCues.v1',
  defaults: {
    events: true,
    splits: true,
    paceAlerts: true,
    feedbackKm: 1,
    volume: 'normal',
    countdownS: 3,
    autoPause: false,
  },
});
