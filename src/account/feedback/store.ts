/*
 * Keeps the screenshot and the sending flag of the feedback form, and posts message and screenshot
 * to the server. The message is passed in at sending and isn't kept here. sendFeedback reads the
 * screenshot from the state, and after a successful post it clears it through attach, the same way
 * a user's own change goes.
 */
import { createAccountStore } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { createOnce } from '@/core/api/createOnce';
import { forgetPicked } from '@/native/mediaPicker/forgetPicked';
import type { PickedFile } from '@/native/mediaPicker/types';

import { attachmentOf } from './attachment';

const PATIENCE_MS = 60_000;

interface FeedbackState {
  /** Not kept on the device: what a picker gives is soon gone. */
  screenshot: PickedFile | null;
  isSending: boolean;
}

interface FeedbackActions {
  attach(screenshot: PickedFile | null): void;
  /** Resolves to whether the server has it now. Rejects when it doesn't, and the screenshot stays. */
  sendFeedback(message: string): Promise<boolean>;
}

export const canSend = (message: string, { screenshot }: FeedbackState): boolean =>
  message.trim() !== '' || screenshot !== null;

export const useFeedbackStore = createAccountStore<FeedbackState, FeedbackActions>(
  { screenshot: null, isSending: false },
  ({ get, set }) => {
    // Made once for the store and not per call, so that all sends go through the same one.
    const once = createOnce();
    return {
      attach(screenshot) {
        // The old file has to be read from the state before set replaces it, or nothing here could
        // still reach it.
        forgetPicked(get().screenshot);
        set({ screenshot });
      },
      async sendFeedback(message) {
        const { screenshot, isSending } = get();
        // No await stands between this check and setting isSending, so two quick taps can't both
        // get through. The second resolves to false.
        if (isSending || !canSend(message, get())) return false;
        const parts = [
          { name: 'message', value: message.trim() },
          ...(screenshot ? [{ name: 'screenshot', file: attachmentOf(screenshot) }] : []),
        ];
        set({ isSending: true });
        try {
          // The timeout stands after the spread, so it wins over one in options.
          await once(parts, (options) =>
            client.post('/api/feedback/', { parts }, { ...options, timeout: PATIENCE_MS }),
          );
          // Skipped when the post throws; the flag below is lowered either way.
          get().attach(null);
          return true;
        } finally {
          set({ isSending: false });
        }
      },
    };
  },
);
