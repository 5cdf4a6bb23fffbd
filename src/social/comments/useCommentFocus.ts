import { useEffect, useEffectEvent, useState } from 'react';

import { resolveCommentFocus } from './resolveCommentFocus';
import { rowsOf } from './rows';
import { useCommentStore } from './store';
import { emptyThread, threadKey, type CommentThread } from './threads';

const SCROLL_DELAY_MS = 120;
const HIGHLIGHT_MS = 2600;

/**
 * Brings a comment into view once, with its other replies when it is one. Gives the id of what is lit up for a moment.
 * What isn't among the loaded comments and their replies leaves the list as it is.
 */
export function useCommentFocus(
  thread: CommentThread,
  focusId: string | null,
  scrollTo: (index: number) => void,
): string | null {
  const [highlightId, setHighlightId] = useState<string | null>(null);
  const [canStart, setCanStart] = useState(false);
  // What somebody was just told of is newer than what the device has kept.
  const isHere = thread.items.some(({ id }) => id === focusId);
  if (!canStart && focusId && (isHere || (thread.items.length > 0 && !thread.refreshing))) setCanStart(true);

  const scroll = useEffectEvent(scrollTo);
  const target = thread.items[0];
  const key = target && threadKey(target.targetType, target.targetId);
  useEffect(() => {
    if (!canStart || !focusId || !key) return;
    let isOpen = true;
    let timer: ReturnType<typeof setTimeout>;
    const wait = (ms: number) => new Promise<void>((resolve) => (timer = setTimeout(resolve, ms)));
    const { findParentId, loadReplies } = useCommentStore.getState();
    const find = (parentId: string | null) => {
      const rows = rowsOf(useCommentStore.getState().threads[key] ?? emptyThread);
      return resolveCommentFocus({ itemIds: rows.map(({ id }) => id), focusId, parentId });
    };

    const bringIntoView = async () => {
      let parentId: string | null = null;
      if (find(null).kind === 'none') parentId = await findParentId(focusId);
      if (!isOpen) return;
      const found = find(parentId);
      if (found.kind === 'none') return;
      if (found.kind === 'expand-replies') await loadReplies(found.parentId, true);
      if (!isOpen) return;
      setHighlightId(focusId);
      await wait(SCROLL_DELAY_MS);
      const place = find(parentId);
      if (place.kind !== 'none') scroll(place.kind === 'scroll' ? place.index : place.parentIndex);
      await wait(HIGHLIGHT_MS - SCROLL_DELAY_MS);
      setHighlightId(null);
    };
    void bringIntoView();
    return () => {
      isOpen = false;
      clearTimeout(timer);
    };
  }, [canStart, focusId, key]);
  return highlightId;
}
