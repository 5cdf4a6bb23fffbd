import { sendMessageTyping } from '../realtime/connection';

/** The other side forgets after 5 seconds that somebody is typing. */
const REPEAT_MS = 2000;
const PAUSE_MS = 2500;

export interface TypingSignals {
  /** For every change of what somebody writes. */
  change(text: string): void;
  stop(): void;
}

/** Tells the others in a conversation when the viewer types, as seldom as will do. */
export function createTypingSignals(conversationId: string): TypingSignals {
  /** When the others heard of it last; null when they believe that nobody types. */
  let toldAt: number | null = null;
  let pause: ReturnType<typeof setTimeout> | undefined;

  function stop(): void {
    clearTimeout(pause);
    if (toldAt !== null) sendMessageTyping(conversationId, false);
    toldAt = null;
  }

  return {
    stop,
    change(text) {
      if (!text.trim()) return stop();
      const now = Date.now();
      const isDue = toldAt === null || now - toldAt >= REPEAT_MS;
      if (isDue && sendMessageTyping(conversationId, true)) toldAt = now;
      clearTimeout(pause);
      pause = setTimeout(stop, PAUSE_MS);
    },
  };
}
