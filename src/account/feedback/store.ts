import { createAccountStore } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { createOnce } from '@/core/api/createOnce';
import type { PickedFile } from '@/native/mediaPicker/types';

import { attachmentOf } from './attachment';

const PATIENCE_MS = 60_000;

interface FeedbackState {
  message: string;
  screenshot: PickedFile | null;
  isSending: boolean;
}

interface FeedbackActions {
  change(input: Partial<Pick<FeedbackState, 'message' | 'screenshot'>>): void;
  /** Empties the form once the server has it. Rejects otherwise, and everything stays. */
  sendFeedback(): Promise<void>;
}

export const canSend = ({ message, screenshot }: FeedbackState): boolean =>
  message.trim() !== '' || screenshot !== null;

export const useFeedbackStore = createAccountStore<FeedbackState, FeedbackActions>(
  { message: '', screenshot: null, isSending: false },
  ({ get, set }) => {
    const once = createOnce();
    return {
      change: set,
      async sendFeedback() {
        const { message, screenshot, isSending } = get();
        if (isSending || !canSend(get())) return;
        const parts = [
          { name: 'message', value: message.trim() },
          ...(screenshot ? [{ name: 'screenshot', file: attachmentOf(screenshot) }] : []),
        ];
        set({ isSending: true });
        try {
          await once(parts, (options) =>
            client.post('/api/feedback/', { parts }, { ...options, timeout: PATIENCE_MS }),
          );
          set({ message: '', screenshot: null });
        } finally {
          set({ isSending: false });
        }
      },
    };
  },
);
