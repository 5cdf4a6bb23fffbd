import { createAccountStore } from '../accountStore';
import { getActiveViewerScope, type ViewerScope } from '../viewer';
import type { OutboxEntry } from './records';

export interface OutboxState {
  /** In the order in which they were added. */
  entries: readonly OutboxEntry[];
  viewer: ViewerScope;
  /** Actions are being sent. */
  flushing: boolean;
}

/** What waits for the server. Only the queue writes it; it stands apart so that a banner needn't load the queue. */
export const useSocialOutbox = createAccountStore<OutboxState, object>(
  { entries: [], viewer: getActiveViewerScope(), flushing: false },
  () => ({}),
);

export const usePendingActionCount = (): number => useSocialOutbox(({ entries }) => entries.length);
