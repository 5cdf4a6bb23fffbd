import { isUnanswered } from '@/core/api/apiRequest';
import { client, isEndedBySession } from '@/core/api/client';
import { read } from '@/core/api/fields';
import { logFailure } from '@/core/logFailure';
import { lifecycle } from '@/native/lifecycle';

import type { MessageBook } from './book';
import type { MessageAccess } from './state';

const RETRY_AFTER_MS = [1500, 3000, 6000, 12_000, 30_000];

/**
 * The newest messages come onto the screen first, and only then their senders read "Seen". Nobody else tells the server
 * that something was read.
 */
export function createReading({ get, set, isCurrent }: MessageAccess, book: MessageBook) {
  /** Conversations of which everything is here since the socket opened or closed last: an open one brings the rest. */
  let complete = new Set<string>();
  let retryTimer: ReturnType<typeof setTimeout> | undefined;

  const isInFront = (conversationId: string): boolean =>
    isCurrent() && get().activeConversationId === conversationId && lifecycle.current() === 'active';

  /**
   * What this device can't open, another one of the viewer's may: there it has to stay unread. With an answer they have
   * dealt with it.
   */
  function isReadable(conversationId: string): boolean {
    const all = get().messagesByConversation[conversationId];
    const newest = all?.findLast(({ deliveryStatus }) => deliveryStatus === 'sent');
    return !newest?.isClosed || newest.sender?.id === book.viewerId();
  }

  /** Whoever comes back to it or to the app loads it anyway. */
  function attemptLater(conversationId: string, failures: number): void {
    clearTimeout(retryTimer);
    const again = () => {
      if (isInFront(conversationId)) void attempt(conversationId, failures + 1);
    };
    retryTimer = setTimeout(again, RETRY_AFTER_MS[Math.min(failures, RETRY_AFTER_MS.length - 1)]);
  }

  async function tellSeen(conversationId: string, failures = 0): Promise<void> {
    const takeBack = book.noteSeen(conversationId);
    set(({ conversations }) => ({
      conversations: conversations.map((one) => (one.id === conversationId ? { ...one, unreadCount: 0 } : one)),
    }));
    try {
      const { data } = await client.post(`/api/messages/conversations/${encodeURIComponent(conversationId)}/read/`);
      set(({ unreadCount }) => ({ unreadCount: read(data).number('totalUnreadCount', unreadCount) }));
    } catch (error) {
      takeBack();
      if (!isCurrent() || isEndedBySession(error)) return;
      logFailure('Failed to mark conversation read', error);
      // Only with a new look: what has come meanwhile may not be on the screen.
      if (isUnanswered(error)) attemptLater(conversationId, failures);
      await get().loadUnreadCount();
    }
  }

  async function attempt(conversationId: string, failures: number): Promise<void> {
    clearTimeout(retryTimer);
    const known = complete;
    const isLoaded = await get().loadMessages(conversationId, { anew: true });
    if (!isCurrent()) return;
    if (get().messagesFailed[conversationId] === 'gone') return;
    if (!isLoaded) return attemptLater(conversationId, failures);
    known.add(conversationId);
    // The socket has opened meanwhile: what came before it did is being loaded.
    if (known !== complete || !isInFront(conversationId) || !isReadable(conversationId)) return;
    await tellSeen(conversationId, failures);
    // Without a socket nobody tells what came until the server heard of it.
    if (isCurrent() && !get().realtimeConnected) await get().loadMessages(conversationId, { anew: true });
  }

  return {
    readNewest: (conversationId: string) => attempt(conversationId, 0),
    /** Whether what the socket brings there is seen at once, with nothing missing before it. */
    isFollowed: (conversationId: string): boolean =>
      isInFront(conversationId) && complete.has(conversationId) && isReadable(conversationId),
    tellSeen: (conversationId: string) => tellSeen(conversationId),
    /** Something may have come that this device hasn't heard of. */
    noteGap(): void {
      complete = new Set();
    },
  };
}

export type MessageReading = ReturnType<typeof createReading>;
