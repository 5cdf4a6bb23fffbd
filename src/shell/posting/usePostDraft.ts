/*
 * Joins the stored draft of one subject to the attachment hook, so that text, switches and media
 * are all read from and written to the same store entry. Drafts are loaded once on mount.
 */
import { useEffect } from 'react';

import { useAttachments } from './useAttachments';
import type { PostDraft } from './keptPosts';
import { emptyDraft, usePostDrafts } from './postDrafts';

/** What somebody is writing about a subject, also what they wrote before the app was closed. */
export function usePostDraft(subject: string) {
  const { caption, attachments, showMap, showSplits } = usePostDrafts(({ drafts }) => drafts[subject]) ?? emptyDraft;
  const { change, forget, load } = usePostDrafts.getState();
  useEffect(() => void load(), [load]);
  return {
    caption,
    showMap,
    showSplits,
    attached: useAttachments(subject, attachments, (next) =>
      change(subject, (draft) => ({ attachments: next(draft.attachments) })),
    ),
    // Attachments are excluded here; they change through `attached`, whose updates start from the
    // draft's current list.
    change: (changed: Partial<Omit<PostDraft, 'attachments'>>) => change(subject, () => changed),
    forget: () => forget(subject),
  };
}
