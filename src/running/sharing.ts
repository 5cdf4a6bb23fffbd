import { getIsOnline } from '@/core/connectivity';
import { appAlert } from '@/shell/dialog/appAlert';
import type { ShareAttachment } from '@/shell/posting/attachments';
import { usePostDrafts } from '@/shell/posting/postDrafts';

import type { RunType } from './records';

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

export const draftSubjectOf = (runId: string): string => `run:${runId}`;

/** Puts a run on the feed; without reception it waits there for the server. */
export const shareRun: ShareRun = async (runId, options) => {
  await onFeed(runId, options);
  usePostDrafts.getState().forget(draftSubjectOf(runId));
};

/** What the runner hears then; `more` is what else there is to say about the post. */
export function tellOfPost(runType: RunType, more = ''): void {
  const kind = runType === 'walk' ? 'walk' : 'run';
  if (getIsOnline()) appAlert('Posted', `Your ${kind} is on the feed.${more}`);
  else appAlert('Not posted yet', `Your ${kind} goes on the feed as soon as you are online.`);
}
