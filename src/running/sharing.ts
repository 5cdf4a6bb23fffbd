import type { ShareAttachment } from '@/social/feed/attachments';

/** What a run's post shows. */
export interface ShareRunOptions {
  caption: string;
  showMap: boolean;
  showSplits: boolean;
  attachments: readonly ShareAttachment[];
}
