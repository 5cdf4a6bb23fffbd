/*
 * Keeps the clips of the feed, loads them page by page and queues likes and follows. Answers of
 * the server go into an edited copy, which lays the queued changes over them and hands each
 * resulting list to a callback that writes it to the store. The toggles therefore never write
 * items themselves: they queue an action, and the copy, which is told of these actions, brings the
 * outcome. Only the state of a refresh is set beside it.
 */
import { createAccountStore } from '@/core/accountStore';
import { CACHE_TTL } from '@/core/cache/jsonCache';
import { client } from '@/core/api/client';
import { extractNext, extractResults } from '@/core/api/paging';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { loadNextPage, withFirstPage, withNextPage, type Page } from '@/core/edits/growingList';
import { logFailure } from '@/core/logFailure';
import { queueExerciseLike } from '@/exercises/likes';
import { isFollowed } from '@/social/follow';

import { queueLike as queuePostLike } from '../actions/postChanges';
import { exerciseLike, followOnProfile, postLike, queueFollow } from './actions';
import { changeClip, type ClipList, noClips } from './clipList';
import { normalizeFeedItems, type MediaFeedItem } from './records';

interface FeedState {
  items: readonly MediaFeedItem[];
  /** The address of the next page; null after the last one. */
  nextPage: string | null;
  /** Some answer has come, if only as the device keeps it. */
  isKnown: boolean;
  refreshing: boolean;
  /**
   * Comes out of the list through the copy's callback, unlike `refreshing`, which `refresh` sets
   * itself.
   */
  loadingMore: boolean;
  hasFailedMore: boolean;
  /** Why there is nothing to show. */
  error: string | null;
}

/**
 * The key is enough, so a caller may hold a clip of an older list: what it is like now is looked
 * up when it is needed.
 */
type Target = Pick<MediaFeedItem, 'key'>;

/** Loads never reject. Likes and follows show at once and resolve when the device keeps them. */
interface FeedActions {
  refreshFeed(): Promise<void>;
  loadMore(): Promise<void>;
  toggleLike(clip: Target): Promise<void>;
  /** On all clips of that person. */
  toggleFollow(username: string): Promise<void>;
  setCommentCount(clip: Target, count: number): void;
}

const FEED_PATH = '/api/feed/media/';
const pageOf = (answer: unknown): Page<MediaFeedItem> => ({
  items: normalizeFeedItems(extractResults(answer)),
  next: extractNext(answer),
});
const keyOf = ({ key }: Target) => key;
const NOTHING_LOADED = 'Could not load posts. Pull to retry.';

/** Exercise films and runs with photos or a video, of everybody. */
export const useFeedStore = createAccountStore<FeedState, FeedActions>(
  {
    items: [],
    nextPage: null,
    isKnown: false,
    refreshing: false,
    loadingMore: false,
    hasFailedMore: false,
    error: null,
  },
  ({ get, set, isCurrent }) => {
    // The last list under its own field names. `loadNextPage` reads it, while the store holds
    // `next` and `isLoadingMore` renamed.
    let shown = noClips;
    const copy = createEditedCopy<ClipList>(
      noClips,
      (list) => {
        shown = list;
        const { next: nextPage, isLoadingMore: loadingMore, ...others } = list;
        set({ ...others, nextPage, loadingMore });
      },
      { isCurrent, actions: [exerciseLike, postLike, queueFollow, followOnProfile] },
    );
    const ask = async (address: string) => (await client.get<object>(address)).data;

    let running: Promise<void> | undefined;
    const refresh = async () => {
      set({ refreshing: true, error: null });
      try {
        await copy.load<object>({ path: FEED_PATH, params: {}, ttlMs: CACHE_TTL.short }, (list, answer) => ({
          ...withFirstPage(list, pageOf(answer), keyOf),
          isKnown: true,
        }));
      } catch (error) {
        logFailure('Failed to refresh feed', error);
      }
      // Cleared before the last `set`, so that whoever refreshes on seeing `refreshing` turn false
      // starts a new load instead of getting the one that is ending.
      running = undefined;
      // A failure becomes an error only while nothing is known. With clips from an earlier answer
      // it is just logged, and they stay.
      set(({ isKnown }) => ({ refreshing: false, error: isKnown ? null : NOTHING_LOADED }));
    };

    return {
      // Calls that overlap share one load and one promise.
      refreshFeed: () => (running ??= refresh()),

      loadMore: () =>
        loadNextPage({
          list: () => shown,
          show(progress) {
            copy.update((list) => ({ ...list, ...progress }));
            copy.show();
          },
          async load(address) {
            // The address goes along to `withNextPage`, so that a page is left out when the list
            // has begun anew before it came.
            await copy.read({ name: address, ask: () => ask(address) }, (list, answer) =>
              withNextPage(list, pageOf(answer), address, keyOf),
            );
            copy.show();
          },
          failure: 'Failed to load more',
        }),

      async toggleLike({ key }) {
        const clip = get().items.find((item) => item.key === key);
        if (!clip) return;
        const { id, feedKind, likedByMe } = clip;
        // An unliked clip gives `desired: true, baseline: false`; the next tap reads the changed
        // clip and gives the reverse.
        const like = { desired: !likedByMe, baseline: likedByMe };
        // Exercises and run posts are liked at different addresses, and an id may occur in both.
        if (feedKind === 'run_post') await queuePostLike({ postId: id, ...like });
        else await queueExerciseLike({ exerciseId: id, ...like });
      },

      async toggleFollow(username) {
        const author = get().items.find((item) => item.createdByProfile?.username === username)?.createdByProfile;
        if (!author || author.isMe) return;
        // `requested` counts as followed, so a tap on it asks for `desired: false` and takes the
        // request back.
        const baseline = isFollowed(author.followState);
        await queueFollow({ username, desired: !baseline, baseline });
      },

      setCommentCount({ key }, count) {
        // Queues no action, unlike a like. A count below zero is kept as 0.
        copy.bring((list) => changeClip(list, key, (item) => ({ ...item, commentCount: Math.max(0, count) })));
      },
    };
  },
);
