/** How a comment comes into view. */
export type CommentFocus =
  | { kind: 'scroll'; index: number; highlightId: string }
  | { kind: 'expand-replies'; parentIndex: number; parentId: string; highlightId: string }
  | { kind: 'none' };

interface FocusRequest {
  /** What the list shows, in its order. */
  itemIds: readonly string[];
  focusId: string;
  /** The comment that a reply belongs to, as far as it is known. */
  parentId: string | null;
}

export function resolveCommentFocus({ itemIds, focusId, parentId }: FocusRequest): CommentFocus {
  const index = itemIds.indexOf(focusId);
  if (index >= 0) return { kind: 'scroll', index, highlightId: focusId };
  const parentIndex = parentId ? itemIds.indexOf(parentId) : -1;
  return parentId && parentIndex >= 0
    ? { kind: 'expand-replies', parentIndex, parentId, highlightId: focusId }
    : { kind: 'none' };
}
