import { onceBegun } from './onceBegun';
import type { Speech } from './types';

/** A browser that throws a text's object away while it waits tells nothing of it any more. */
const waiting = new Set<SpeechSynthesisUtterance>();

export const speech = {
  speak(text, volume, onBegun = () => {}) {
    const begin = onceBegun(onBegun);
    // Missing in what other apps show pages with.
    if (!('speechSynthesis' in window)) return begin();
    const utterance = new SpeechSynthesisUtterance(text);
    utterance.lang = 'en';
    utterance.volume = volume;
    utterance.onstart = begin;
    utterance.onend = () => waiting.delete(utterance);
    utterance.onerror = () => {
      waiting.delete(utterance);
      begin();
    };
    waiting.add(utterance);
    speechSynthesis.speak(utterance);
  },
  stop() {
    waiting.clear();
    window.speechSynthesis?.cancel();
  },
} satisfies Speech;
