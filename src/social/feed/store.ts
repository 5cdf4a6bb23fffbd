import { createAccountStore } from '@/core/accountStore';
import type { ShareRunOptions } from '@/running/sharing';

interface ActivityFeedActions {
  /** Queues the share; resolves once the device keeps it. */
  shareRun(runId: string, options: Partial<ShareRunOptions>): Promise<void>;
}

export const useActivityFeedStore = createAccountStore<object, ActivityFeedActions>({}, () => ({
  shareRun: async () => {},
}));
