import type { ShareAttachment } from '@/shell/attachments/attachments';

/** What a run's post shows. */
export interface ShareRunOptions {
  caption: string;
  showMap: boolean;
  showSplits: boolean;
  attachments: readonly ShareAttachment[];
}

type ShareRun = (runId: string, options: Partial<ShareRunOptions>) => Promise<void>;
let onFeed: ShareRun = () => Promise.reject(new Error('There is no feed yet. Try again in a moment.'));

/** The feed stands above running, and tells here how a run gets on it. */
export const letFeedTakeRuns = (share: ShareRun): void => {
  onFeed = share;
};

/** Puts a run on the feed; without reception it waits there for the server. */
export const shareRun: ShareRun = (runId, options) => onFeed(runId, options);
