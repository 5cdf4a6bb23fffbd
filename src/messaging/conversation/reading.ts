import { reasonOf } from '@/core/api/apiError';
import { getIsOnline } from '@/core/connectivity';
import { isSilence } from '@/e2ee/runtime/errors';

import { useMessageStore } from '../store';

const RETRY_AFTER_MS = [1500, 3000, 6000];
const NOT_PREPARED = 'Could not initialize encrypted messaging.';

const store = useMessageStore.getState;
/**
 * Prepares sending and brings in what is new. A failed preparation is told to `onProblem` and tried again a few times. The
 * function it gives ends it.
 */
export function startReading(conversationId: string, viewerId: number, onProblem: (text: string) => void): () => void {
  let isEnded = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function prepare(failures: number): Promise<void> {
    try {
      await store().hydrateOutbox({ id: viewerId });
    } catch (error) {
      if (isEnded) return;
      console.warn(`[messages] ${NOT_PREPARED}`, error);
      const delay = RETRY_AFTER_MS[failures];
      if (delay !== undefined) timer = setTimeout(() => void prepare(failures + 1), delay);
      // Without reception the banner says so, and goes by itself. A lost answer is no problem as long as another try follows.
      if (getIsOnline() && (delay === undefined || !isSilence(error))) onProblem(reasonOf(error, NOT_PREPARED));
    }
  }

  void prepare(0);
  // At the same time: the messages are on their way while this device gets ready to open them.
  void store().readNewest(conversationId);
  return () => {
    isEnded = true;
    clearTimeout(timer);
  };
}
