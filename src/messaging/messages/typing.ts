/*
 * Keeps one writer per conversation in the shared state, beside a timer that removes the entry
 * after five seconds. A new start replaces both, so the time counts from the latest announcement.
 */
import type { MessageAccess } from './state';

/** Whoever goes on writing is announced again within this time. */
const HELD_MS = 5000;

/** Who writes in which conversation: one person each. */
export function createTyping({ get, set }: MessageAccess) {
  const timers = new Map<string, ReturnType<typeof setTimeout>>();

  function stop(conversationId: string, userId: number): void {
    // When user 7 has taken the place of user 4, a late stop for 4 changes nothing and leaves 7's
    // timer running.
    if (get().typingByConversation[conversationId]?.userId !== userId) return;
    clearTimeout(timers.get(conversationId));
    set(({ typingByConversation: { [conversationId]: _, ...others } }) => ({ typingByConversation: others }));
  }

  return {
    stop,
    start(conversationId: string, userId: number, username: string): void {
      if (!conversationId || userId <= 0) return;
      clearTimeout(timers.get(conversationId));
      timers.set(
        conversationId,
        setTimeout(() => stop(conversationId, userId), HELD_MS),
      );
      set(({ typingByConversation }) => ({
        typingByConversation: { ...typingByConversation, [conversationId]: { userId, username } },
      }));
    },
    stopAll(): void {
      for (const timer of timers.values()) clearTimeout(timer);
      set({ typingByConversation: {} });
    },
  };
}
