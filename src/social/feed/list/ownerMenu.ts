/*
 * Offers the author of a post its actions in an alert and does nothing for others. The caption and
 * image actions are handed back to the caller through openSheet, while removal goes straight to
 * the feed store. Which alert appears depends on the post's layout.
 */
import { appAlert } from '@/shell/dialog/appAlert';

import { layoutOf } from '../card/texts';
import type { ActivityPostCard } from '../records';
import { useActivityFeedStore } from '../store';

/** What the author of a post can do with it; nothing for others. */
export function openOwnerMenu(post: ActivityPostCard, openSheet: (sheet: 'caption' | 'image') => void): void {
  if (!post.isMine) return;
  const { deletePost, unshareRun } = useActivityFeedStore.getState();
  const editCaption = { text: 'Edit caption', onPress: () => openSheet('caption') };
  const cancel = { text: 'Cancel', style: 'cancel' } as const;
  if (layoutOf(post) !== 'run') {
    return appAlert('Your post', 'Edit the caption, or remove the post and its media for good.', [
      cancel,
      editCaption,
      { text: 'Delete post', style: 'destructive', onPress: () => void deletePost(post.id) },
    ]);
  }
  // Unsharing goes by the run's id, not the post's, so a post that gets here must carry a runId;
  // the `!` checks nothing at run time.
  appAlert('Your shared run', 'Edit the caption, or remove the post — the run stays in your history.', [
    cancel,
    { text: 'Share as image', onPress: () => openSheet('image') },
    editCaption,
    { text: 'Remove post', style: 'destructive', onPress: () => void unshareRun(post.runId!) },
  ]);
}
