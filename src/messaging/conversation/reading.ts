import { reasonOf } from '@/core/apiError';
import { getIsOnline } from '@/core/connectivity';

import { useMessageStore } from '../store';

const RETRY_AFTER_MS = [1500, 3000, 6000];
const NOT_PREPARED = 'Could not initialize encrypted messaging.';

const store = useMessageStore.getState;
const always = () => true;

/**
 * Loads the newest messages and says that the viewer has seen them. Asks `isWanted` in between, and rejects only when
 * `prepared` does.
 */
export async function readNewest(
  conversationId: string,
  isWanted: () => boolean = always,
  prepared?: Promise<void>,
): Promise<void> {
  await Promise.all([prepared, store().loadMessages(conversationId)]);
  // What couldn't be loaded was seen by nobody.
  if (isWanted() && !store().messagesFailed[conversationId]) await store().markRead(conversationId);
}

/**
 * Prepares sending and brings in what is new. A failure is told to `onProblem` and tried again a few times. The
 * function it gives ends it.
 */
export function startReading(conversationId: string, viewerId: number, onProblem: (text: string) => void): () => void {
  let isEnded = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function attempt(failures: number): Promise<void> {
    try {
      // Both at once: the messages are on their way while this device gets ready to open them.
      await readNewest(conversationId, () => !isEnded, store().hydrateOutbox({ id: viewerId }));
    } catch (error) {
      if (isEnded) return;
      console.warn(`[messages] ${NOT_PREPARED}`, error);
      // Without reception the banner says so, and goes by itself.
      if (getIsOnline()) onProblem(reasonOf(error, NOT_PREPARED));
      const delay = RETRY_AFTER_MS[failures];
      if (delay !== undefined) timer = setTimeout(() => void attempt(failures + 1), delay);
    }
  }

  void attempt(0);
  return () => {
    isEnded = true;
    clearTimeout(timer);
  };
}
