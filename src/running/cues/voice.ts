import { speech } from '@/native/speech';

import { useAudioCuesStore } from './store';

/** How a run talks. It needs no screen: the engine of a run speaks through it as well. */
export interface Voice {
  /** Says the text; `onBegun` runs as it begins, and at once while the voice is off. */
  speak(text: string, onBegun?: () => void): void;
  /** Says it only to runners who want to hear what happens. */
  announce(text: string): void;
  turn(isOn: boolean): void;
  /** The screen closes: nothing more is said, whatever still happens. */
  stop(): void;
}

const QUIET = 0.35;

export function createVoice(): Voice {
  let isOn = true;
  const speak: Voice['speak'] = (text, onBegun) => {
    if (isOn) speech.speak(text, useAudioCuesStore.getState().volume === 'quiet' ? QUIET : 1, onBegun);
    else onBegun?.();
  };
  return {
    speak,
    announce(text) {
      if (useAudioCuesStore.getState().events) speak(text);
    },
    turn(turnedOn) {
      isOn = turnedOn;
    },
    stop() {
      isOn = false;
      speech.stop();
    },
  };
}
