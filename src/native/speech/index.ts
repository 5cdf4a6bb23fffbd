import { speak, stop } from 'expo-speech';

import { onceBegun } from './onceBegun';
import type { Speech } from './types';

export const speech = {
  speak(text, volume, onBegun = () => {}) {
    const begin = onceBegun(onBegun);
    try {
      speak(text, { language: 'en', volume, onStart: begin, onStopped: begin, onError: begin });
    } catch {
      begin();
    }
  },
  stop: () => void stop().catch(() => {}),
} satisfies Speech;
