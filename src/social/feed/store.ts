import { createAccountStore } from '@/core/accountStore';
import { CACHE_TTL } from '@/core/cache/jsonCache';
import { client, stopOthers } from '@/core/api/client';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { loadNextPage } from '@/core/edits/growingList';
import { secureRandomUuid } from '@/core/installation';
import { reuseEqual } from '@/core/reuseEqual';
import { logFailure } from '@/core/logFailure';
import { useProfileStore } from '@/core/profile/store';
import { discardOutboxMedia, stageOutboxMedia } from '@/core/queue/stagedMedia';
import { discardFailedAction, tryActionAgain, tryCancelUnsentCreate } from '@/core/queue/store';
import { useSettingsStore } from '@/core/settings/store';
import type { ShareRunOptions } from '@/running/sharing';

import { commentActions, withCommentCount } from './actions/comments';
import { afterFollow, followActions } from './actions/follows';
import { queueCaption, queueLike } from './actions/postChanges';
import {
  queueRunShare,
  queueRunShareWithMedia,
  queueUnshare,
  type RunShare,
  type RunShareWithMedia,
} from './actions/runShares';
import { FEED_PATH, waitingCreates, type PostCreate } from './actions/sending';
import {
  queueDelete,
  queueTextPost,
  queueTextPostWithMedia,
  type TextPost,
  type TextPostWithMedia,
} from './actions/textPosts';
import type { ShareAttachment } from '@/shell/posting/attachments';
import { emptyFeed, findCard, withNewest, withOlder, type Feed } from './feed';
import { createPostLoader, type PostAnswer } from './loadPost';
import { followUnfinished } from './followUnfinished';
import { figuresOfRun } from './pendingPost';
import type { ActivityPostCard } from './records';

interface ActivityFeedState {
  /** What waits for the server comes first. */
  items: readonly ActivityPostCard[];
  /** Posts that were opened by a link or a notification. */
  opened: readonly ActivityPostCard[];
  /** Where the next page begins; null after the last one. */
  nextOffset: number | null;
  /** The ids under which the server has what was written on this phone. */
  published: Feed['published'];
  /** Some answer has come, if only as the device keeps it. Until then nobody knows that there is nothing. */
  isKnown: boolean;
  /** Somebody is followed since the last refresh. */
  lacksPosts: boolean;
  /** Nothing is there yet, and the first answer is on its way. */
  loading: boolean;
  refreshing: boolean;
  loadingMore: boolean;
  hasFailedMore: boolean;
}

/** Loads never reject. What changes a post resolves once the device keeps it. */
interface ActivityFeedActions {
  refresh(): Promise<void>;
  loadMore(): Promise<void>;
  /** One post, wherever in the feed it stands. */
  loadPost(postId: string): Promise<PostAnswer>;
  toggleLike(postId: string): Promise<void>;
  editCaption(postId: string, caption: string): Promise<void>;
  deletePost(postId: string): Promise<void>;
  /** Takes a run off the feed. The run itself stays. */
  unshareRun(runId: string): Promise<void>;
  setCommentCount(postId: string, count: number): void;
  /** For when the server has taken a follow or an unfollow that didn't go through the queue. */
  noteFollow(username: string, isFollowed: boolean): void;
  createTextPost(caption: string, attachments?: readonly ShareAttachment[]): Promise<void>;
  shareRun(runId: string, options?: Partial<ShareRunOptions>): Promise<void>;
  /** For a post that the server didn't take. */
  tryPostAgain(postId: string): Promise<void>;
  /** Takes out the photo or video that is to blame, and sends the rest. */
  postWithout(postId: string, fileId: string): Promise<void>;
  discardPost(postId: string): Promise<void>;
}

/** Whatever others delete moves the next page up: so many posts can go before one is missed. */
const OVERLAP = 3;

/** Leaves out what the viewer has hidden. */
function feedFilterParams(): Record<string, string> {
  const { feedHiddenKinds } = useSettingsStore.getState();
  return feedHiddenKinds.length > 0 ? { hide: feedHiddenKinds.join(',') } : {};
}

/** What the viewer has just hidden goes at once, also where the server can't be asked for a feed without it. */
function withoutHidden({ items: all, filter }: Feed): Pick<ActivityFeedState, 'items' | 'isKnown'> {
  if (filter === JSON.stringify(feedFilterParams())) return { items: all, isKnown: true };
  const { feedHiddenKinds } = useSettingsStore.getState();
  const items = all.filter(({ kind, pending }) => pending || !feedHiddenKinds.includes(kind));
  return { items, isKnown: filter !== null && items.length > 0 };
}

/** What the viewer and those whom they follow have posted. */
export const useActivityFeedStore = createAccountStore<ActivityFeedState, ActivityFeedActions>(
  {
    items: [],
    opened: [],
    nextOffset: null,
    published: {},
    isKnown: false,
    lacksPosts: false,
    loading: true,
    refreshing: false,
    loadingMore: false,
    hasFailedMore: false,
  },
  ({ get, set, isCurrent }) => {
    let shown = emptyFeed;
    const copy = createEditedCopy<Feed>(
      emptyFeed,
      (feed) => {
        shown = feed;
        const { opened, published, lacksPosts, next: nextOffset, isLoadingMore: loadingMore, hasFailedMore } = feed;
        const { items, isKnown } = withoutHidden(feed);
        set((store) => ({
          // What waits for the server is put together anew each time.
          items: reuseEqual(store.items, items),
          isKnown,
          lacksPosts,
          opened,
          published,
          nextOffset,
          loadingMore,
          hasFailedMore,
        }));
        lookAfter(feed.items);
      },
      {
        isCurrent,
        actions: [
          queueTextPost,
          queueTextPostWithMedia,
          queueRunShare,
          queueRunShareWithMedia,
          queueLike,
          queueCaption,
          queueDelete,
          queueUnshare,
          ...commentActions,
          ...followActions,
        ],
      },
    );
    const lookAfter = followUnfinished(copy, isCurrent);
    const stopFollowing = useProfileStore.subscribe(({ username }, before) => {
      if (!isCurrent()) stopFollowing();
      // What was written before the profile was there has no author yet.
      else if (username !== before.username && get().items.some(({ pending }) => pending)) copy.show();
    });
    const stopFiltering = useSettingsStore.subscribe(({ feedHiddenKinds }, before) => {
      if (!isCurrent()) stopFiltering();
      else if (feedHiddenKinds !== before.feedHiddenKinds) copy.show();
    });

    let running: { filter: string; done: Promise<void> } | undefined;
    const readFirstPage = async (params: Record<string, string>, filter: string) => {
      const isEmpty = get().items.length === 0;
      set({ loading: isEmpty, refreshing: !isEmpty });
      try {
        await copy.load<unknown>({ path: FEED_PATH, params, ttlMs: CACHE_TTL.short }, (feed, page) =>
          withNewest(feed, page, filter),
        );
      } catch (error) {
        logFailure('Failed to refresh activity feed', error);
      }
      running = undefined;
      set({ loading: false, refreshing: false });
    };

    const stage = async (clientId: string, attachments: readonly ShareAttachment[]) => {
      const staged = await stageOutboxMedia(clientId, attachments);
      stopOthers(isCurrent);
      return staged;
    };

    /** Creates that wait go by the phone's own name for the post, also when that has arrived meanwhile. */
    const ownNameOf = (postId: string) => findCard(get(), postId)?.clientId ?? postId;

    /** The same post under the same name: what has arrived of it already only changes its caption. */
    const queueAnew = async (clientId: string, change: (post: PostCreate) => Partial<PostCreate>) => {
      const creates = waitingCreates(clientId);
      const newest = creates.at(-1);
      if (!newest) return false;
      const { kind, payload, createdAt } = newest;
      const changed: unknown = { since: createdAt, ...payload, ...change(payload) };
      if (kind === queueTextPost.kind) await queueTextPost(changed as TextPost);
      else if (kind === queueTextPostWithMedia.kind) await queueTextPostWithMedia(changed as TextPostWithMedia);
      else if (kind === queueRunShare.kind) await queueRunShare(changed as RunShare);
      else await queueRunShareWithMedia(changed as RunShareWithMedia);
      for (const { id } of creates) await tryCancelUnsentCreate(id);
      return true;
    };

    /** A caption that was refused goes with its post. */
    const dropRefusedCaptions = async (postId: string | undefined) => {
      for (const { id, payload } of queueCaption.refused())
        if (payload.postId === postId) await discardFailedAction(id);
    };

    return {
      refresh() {
        const params = feedFilterParams();
        const filter = JSON.stringify(params);
        // What was asked for before may lack what is wanted now.
        const isSame = running?.filter === filter && !shown.lacksPosts;
        if (running) return isSame ? running.done : running.done.then(() => get().refresh());
        running = { filter, done: Promise.resolve() };
        running.done = readFirstPage(params, filter);
        return running.done;
      },

      loadMore: () =>
        loadNextPage({
          list: () => shown,
          show(progress) {
            copy.update((feed) => ({ ...feed, ...progress }));
            copy.show();
          },
          async load(offset) {
            const { beginning } = shown;
            const params = { offset: Math.max(0, offset - OVERLAP), ...feedFilterParams() };
            const ask = async () => (await client.get<unknown>(FEED_PATH, { params })).data;
            await copy.read({ name: 'next page', ask }, (feed, page) => withOlder(feed, page, beginning));
            copy.show();
          },
          failure: 'Failed to load more activity',
        }),

      loadPost: createPostLoader({ copy, shown: get }),

      async toggleLike(postId) {
        const card = findCard(get(), postId);
        if (!card || card.pending) return;
        await queueLike({ postId: card.id, desired: !card.likedByMe, baseline: card.likedByMe });
      },

      async editCaption(postId, caption) {
        const isQueued = await queueAnew(ownNameOf(postId), ({ earlier = [], caption: before }) => ({
          caption,
          earlier: [...earlier, before],
        }));
        if (!isQueued) await queueCaption({ postId: findCard(get(), postId)?.id ?? postId, caption });
      },

      async deletePost(postId) {
        const clientId = ownNameOf(postId);
        const creates = waitingCreates(clientId);
        if (creates.length > 0 && creates.every(({ untried }) => untried)) {
          const dropped = await Promise.all(creates.map(({ id }) => tryCancelUnsentCreate(id)));
          if (dropped.every(Boolean)) return discardOutboxMedia(clientId);
        }
        const [first] = creates;
        const newest = creates.at(-1)?.payload;
        if (newest?.runId) await queueUnshare({ runId: newest.runId });
        else if (newest) {
          await queueDelete({
            postId: clientId,
            isUnsent: true,
            unsent: newest,
            since: first!.createdAt,
          });
        } else {
          const id = findCard(get(), postId)?.id ?? postId;
          await dropRefusedCaptions(id);
          await queueDelete({ postId: id });
        }
      },

      async unshareRun(runId) {
        await dropRefusedCaptions(get().items.find((card) => String(card.runId) === runId)?.id);
        await queueUnshare({ runId });
      },

      setCommentCount(postId, count) {
        copy.bring(withCommentCount(postId, count));
      },

      noteFollow(username, isFollowed) {
        copy.bring((feed) => afterFollow(feed, { username, desired: isFollowed }));
      },

      async createTextPost(caption, attachments = []) {
        const clientId = `local:${secureRandomUuid()}`;
        if (attachments.length === 0) return void (await queueTextPost({ clientId, caption }));
        await queueTextPostWithMedia({ clientId, caption, attachments: await stage(clientId, attachments) });
      },

      async shareRun(runId, { caption = '', showMap = true, showSplits = true, attachments = [] } = {}) {
        const clientId = `local:${secureRandomUuid()}`;
        const share = { clientId, runId, caption, showMap, showSplits, figures: figuresOfRun(runId) };
        const refused = get().items.filter((card) => card.failure && String(card.runId) === runId);
        if (attachments.length === 0) await queueRunShare(share);
        else await queueRunShareWithMedia({ ...share, attachments: await stage(share.clientId, attachments) });
        // A run has one post: the former try would stand in the place of this one.
        for (const { id } of refused) await get().discardPost(id);
      },

      async tryPostAgain(postId) {
        for (const { id } of waitingCreates(postId)) await tryActionAgain(id);
      },

      async postWithout(postId, fileId) {
        await queueAnew(postId, ({ attachments }) => ({ attachments: attachments?.filter(({ id }) => id !== fileId) }));
      },

      async discardPost(postId) {
        // What the run had on the feed before stays there.
        for (const { id } of waitingCreates(postId)) await discardFailedAction(id);
        await discardOutboxMedia(postId);
      },
    };
  },
);
