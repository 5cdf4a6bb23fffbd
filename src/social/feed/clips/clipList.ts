/*
 * Gives the list of clips its shape and its two ways of changing items, both of which copy the
 * list instead of altering it.
 */
import { noItems, type GrowingList } from '@/core/edits/growingList';

import type { MediaFeedItem } from './records';

export interface ClipList extends GrowingList<MediaFeedItem> {
  /** Some answer has come, if only as the device keeps it. */
  isKnown: boolean;
}

export const noClips: ClipList = { ...noItems, isKnown: false };

export const changeClips = (list: ClipList, change: (item: MediaFeedItem) => MediaFeedItem): ClipList => ({
  ...list,
  items: list.items.map(change),
});

/**
 * A key that matches no clip leaves all items as they were.
 */
export const changeClip = (list: ClipList, key: string, change: (item: MediaFeedItem) => MediaFeedItem): ClipList =>
  changeClips(list, (item) => (item.key === key ? change(item) : item));
