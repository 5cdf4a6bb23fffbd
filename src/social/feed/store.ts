import { createAccountStore } from '@/core/accountStore';
import { SessionFailure } from '@/core/client';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { secureRandomUuid } from '@/core/installation';
import { stageOutboxMedia } from '@/core/queue/stagedMedia';
import type { ShareRunOptions } from '@/running/sharing';

import type { ActivityPostCard } from './records';
import { queueRunShare, queueRunShareWithMedia } from './runShares';

interface ActivityFeedState {
  /** What waits for the server comes first. */
  items: readonly ActivityPostCard[];
}

interface ActivityFeedActions {
  /** Queues the share of a saved run; resolves once the device keeps it. */
  shareRun(runId: string, options?: Partial<ShareRunOptions>): Promise<void>;
}

/** What the viewer and those whom they follow have posted. */
export const useActivityFeedStore = createAccountStore<ActivityFeedState, ActivityFeedActions>(
  { items: [] },
  ({ set, isCurrent }) => {
    createEditedCopy<readonly ActivityPostCard[]>([], (items) => set({ items }), {
      isCurrent,
      actions: [queueRunShare, queueRunShareWithMedia],
    });

    return {
      async shareRun(runId, { caption = '', showMap = true, showSplits = true, attachments = [] } = {}) {
        const share = { clientId: `local:${secureRandomUuid()}`, runId, caption, showMap, showSplits };
        if (attachments.length === 0) return void (await queueRunShare(share));
        const staged = await stageOutboxMedia(share.clientId, attachments);
        if (!isCurrent()) throw new SessionFailure('The signed-in account has changed.');
        await queueRunShareWithMedia({ ...share, attachments: staged });
      },
    };
  },
);
