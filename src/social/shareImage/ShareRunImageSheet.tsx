import { lateComponent } from '@/shell/lateComponent';

import type { SharedRun } from './records';

export interface ShareRunImageSheetProps {
  /** The sheet is open while there is one. */
  post: SharedRun | null | undefined;
  onClose(): void;
}

const OpenSheet = lateComponent(() => import('./widgets/ShareImageLayer').then((file) => file.ShareImageLayer));

/** Makes a picture of a shared run, to save or to share outside the app. What draws it comes when it first opens. */
export const ShareRunImageSheet = ({ post, onClose }: ShareRunImageSheetProps) =>
  post ? <OpenSheet post={post} onClose={onClose} /> : null;
