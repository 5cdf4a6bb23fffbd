import { extractNext, extractResults } from '@/core/api/paging';
import { reuseEqual } from '@/core/reuseEqual';

import { normalizeFeedItems, type MediaFeedItem } from './records';

/** The part of the clip feed that is on the phone. */
export interface ClipList {
  items: readonly MediaFeedItem[];
  /** The address of the next page; null after the last one. */
  nextPage: string | null;
  /** Some answer has come, if only as the device keeps it. */
  isKnown: boolean;
}

export const noClips: ClipList = { items: [], nextPage: null, isKnown: false };

const clipsOf = (page: unknown) => normalizeFeedItems(extractResults(page));

/** A clip that comes again is drawn once. */
function withoutRepeats(items: readonly MediaFeedItem[]): MediaFeedItem[] {
  const known = new Set<string>();
  return items.filter(({ key }) => !known.has(key) && known.add(key));
}

/** Where the fresh page meets the list, what was loaded below it stays, so that nobody loses their place. */
export function withFirstPage(list: ClipList, page: unknown): ClipList {
  const fresh = clipsOf(page);
  const nextPage = extractNext(page);
  const keys = new Set(fresh.map(({ key }) => key));
  const joint = list.items.findLastIndex(({ key }) => keys.has(key));
  const below = joint < 0 || nextPage === null ? [] : list.items.slice(joint + 1);
  return {
    items: reuseEqual(list.items, withoutRepeats([...fresh, ...below])),
    nextPage: below.length > 0 ? list.nextPage : nextPage,
    isKnown: true,
  };
}

/** `address` is where the page lies: when the list has begun anew meanwhile, it goes on elsewhere. */
export const withNextPage = (list: ClipList, page: unknown, address: string): ClipList =>
  list.nextPage === address
    ? { ...list, items: withoutRepeats([...list.items, ...clipsOf(page)]), nextPage: extractNext(page) }
    : list;

export const changeClips = (list: ClipList, change: (item: MediaFeedItem) => MediaFeedItem): ClipList => ({
  ...list,
  items: list.items.map(change),
});

export const changeClip = (list: ClipList, key: string, change: (item: MediaFeedItem) => MediaFeedItem): ClipList =>
  changeClips(list, (item) => (item.key === key ? change(item) : item));
