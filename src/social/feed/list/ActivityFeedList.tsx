/*
 * Shows the feed to somebody who is logged in, and an invitation to log in to anybody else. Posts
 * and their loading state come from the feed store; focus triggers a refresh, and the end of the
 * list asks for more. The list reports which cards are in view to a separate store, which rows
 * read through context, so scrolling doesn't redraw the list. Sheets for comments, caption and
 * image lie beside the list and share one state, which names the post and the sheet that is open.
 */
import { useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFocusEffect, useRouter } from 'expo-router';

import { logFailure } from '@/core/logFailure';
import { useAuthStore } from '@/core/session/store';
import { useSettingsStore } from '@/core/settings/store';
import { ShareRunImageSheet } from '../../shareImage/ShareRunImageSheet';
import { useRunningStore } from '@/running/store';
import { lateComponent } from '@/shell/lateComponent';
import { openSection, SIGN_IN_PATH } from '@/shell/navigation';
import { CardList } from '@/shell/lists/CardList';
import type { CardListHandle } from '@/shell/lists/CardList.types';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space } from '@/shell/theme';
import { loadAfterLongAway } from '@/shell/useLoadWhenShown';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';
import { HeaderFade } from '@/shell/widgets/look/HeaderFade';
import { CommentSheet } from '@/social/comments/widgets/CommentSheet';
import { RefusedComments } from '@/social/comments/widgets/RefusedComments';

import { PostSketch } from '../card/PostSketch';
import { RunPostCard } from '../card/RunPostCard';
import { layoutOf } from '../card/texts';
import { hideKinds } from '../hideKinds';
import type { ActivityPostCard } from '../records';
import { useActivityFeedStore } from '../store';
import { CardsInViewContext, useCardsInView } from './cardsInView';
import { openOwnerMenu } from './ownerMenu';
import { SkeletonCard } from './SkeletonCard';

export interface ActivityFeedListProps {
  /** What floats over the top of the list. */
  topInset: number;
  /** The page is the one that shows. */
  active?: boolean;
  /** Goes up each time that the list is to begin at its top. */
  returns?: number;
}

/**
 * The import runs inside the function, so the editor's code isn't loaded along with the list.
 */
const CaptionEditor = lateComponent(async () => (await import('./CaptionEditor')).CaptionEditor);

/** What the viewer and those whom they follow have posted. */
export function ActivityFeedList(props: ActivityFeedListProps) {
  const router = useRouter();
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  // `Feed` is a component of its own so that its hooks, and with them the refresh on focus, run
  // only while somebody is logged in.
  if (isLoggedIn) return <Feed {...props} />;
  return (
    <View style={[styles.page, styles.message]}>
      <EmptyState
        icon="run-fast"
        title="Log in to see the feed"
        message="Runs and posts by you and the people you follow show up here."
        actions={[{ label: 'Log in', onPress: () => router.push(SIGN_IN_PATH) }]}
      />
    </View>
  );
}

/** One sheet at a time lies over the list. */
type Sheet = 'comments' | 'caption' | 'image';

function Feed({ topInset, active = true, returns = 0 }: ActivityFeedListProps) {
  const {
    items,
    published,
    isKnown,
    lacksPosts,
    loading,
    refreshing,
    loadingMore,
    hasFailedMore,
    refresh,
    loadMore,
    loadPost,
    toggleLike,
    setCommentCount,
  } = useActivityFeedStore();
  // True only while the screen has focus and the page is the active one, as the focus effect below
  // returns early without `active`.
  const [isFocused, setIsFocused] = useState(false);
  // The post outlasts its sheet, which keeps what somebody has begun to write.
  const [opened, setOpened] = useState<{ sheet: Sheet | null; post: ActivityPostCard } | null>(null);
  // The store's copy comes first, so an open sheet sees a changed caption or count. The copy from
  // the moment of the tap serves once the post is no longer among the items.
  const openedPost = items.find(({ id }) => id === opened?.post.id) ?? opened?.post;
  const close = () => setOpened((before) => before && { ...before, sheet: null });
  // Without focus no card counts as in view, whatever the list last reported.
  const cardsInView = useCardsInView(isFocused, { items, published });
  const bottom = useBottomSpace(space.l);
  // A post keeps its row when it gets its id from the server, and the list its place.
  const firstIds = useMemo(
    () => new Map(Object.entries(published).map(([phoneId, serverId]) => [serverId, phoneId])),
    [published],
  );

  // With `published` as `{ 'local:1': '9' }` the map holds '9' → 'local:1', so post 9 keeps the
  // key 'local:1' that its row had before. A post without an entry, such as '7', goes by its own
  // id.
  const keyOf = useCallback(({ id }: ActivityPostCard) => firstIds.get(id) ?? id, [firstIds]);
  // The same function, so that the next page doesn't draw the posts above it anew.
  const renderPost = useCallback(
    ({ item: post }: { item: ActivityPostCard }) => (
      <RunPostCard
        post={post}
        onLike={() => void toggleLike(post.id)}
        onComments={() => setOpened({ sheet: 'comments', post })}
        onLongPress={() => openOwnerMenu(post, (sheet) => setOpened({ sheet, post }))}
      />
    ),
    [toggleLike],
  );

  const list = useRef<CardListHandle>(null);
  // Reads `active` as it is at that moment without making the effect depend on it. Otherwise the
  // list would jump to its top whenever its page became the active one.
  const goToTop = useEffectEvent(() => {
    if (active) list.current?.goToTop();
  });
  // Only a change of `returns` counts, not its value. It also runs at mount, when the list is at
  // its top anyway.
  useEffect(() => goToTop(), [returns]);

  // The callback must keep its identity between renders, as a new one makes the effect run again,
  // and with it the refresh. It changes only with `active` or `refresh`.
  useFocusEffect(
    useCallback(() => {
      if (!active) return;
      setIsFocused(true);
      void refresh();
      const { summary, fetchSummary } = useRunningStore.getState();
      // The running summary is fetched only if it isn't there yet. A failure is logged and nothing
      // more, so the feed shows regardless.
      if (!summary) fetchSummary().catch((error: unknown) => logFailure('The records could not be loaded', error));
      const stop = loadAfterLongAway(refresh);
      // Runs when focus is lost and also when `active` changes. Clearing `isFocused` makes
      // `useIsActive` and `useIsInView` answer false for each card.
      return () => {
        stop();
        setIsFocused(false);
      };
    }, [active, refresh]),
  );

  // On a slow line somebody is back from a person's page before the server knows that they follow them.
  const askForOthers = useEffectEvent(() => {
    // Out of focus there is nothing to do, since the next focus refreshes anyway.
    if (isFocused) void refresh();
  });
  // Acts when `lacksPosts` turns true; when it turns false again, the effect runs but asks for
  // nothing.
  useEffect(() => {
    if (lacksPosts) askForOthers();
  }, [lacksPosts]);

  // Placeholders take the whole page only while there is nothing else to draw. If posts are there
  // already, a reload leaves them in place, and the scroll position with them.
  if (loading && items.length === 0) {
    return (
      <View style={[styles.page, { paddingTop: topInset }]}>
        <SkeletonCards />
      </View>
    );
  }
  const unreachable = <NotLoaded what="The feed" onRetry={() => void refresh()} />;
  // Stands below the posts while the rest of the feed isn't known. With one own post waiting and a
  // refresh under way, placeholders follow that post; once the refresh ends without a known feed,
  // the offer to retry takes their place. With no items at all the footer is empty, and the list's
  // empty state speaks instead.
  const unknown = refreshing ? <SkeletonCards /> : unreachable;
  return (
    <View style={styles.page}>
      <CardsInViewContext value={cardsInView.store}>
        <CardList
          ref={list}
          data={items}
          keyExtractor={keyOf}
          // Rows are used again for cards that are built alike.
          getItemType={(post) => layoutOf(post)}
          renderItem={renderPost}
          renderSketch={sketchPost}
          drawsInPassing
          inView={cardsInView.watches}
          onRefresh={refresh}
          refreshing={refreshing}
          progressViewOffset={topInset}
          onEndReached={() => void loadMore()}
          isLoadingMore={loadingMore}
          hasFailedMore={hasFailedMore}
          ListHeaderComponent={
            <View style={{ paddingTop: topInset }}>
              <RefusedComments />
            </View>
          }
          ListEmptyComponent={isKnown ? <NoPosts /> : unreachable}
          // An own post that waits for the server can be there before all others.
          ListFooterComponent={isKnown || items.length === 0 ? null : unknown}
          contentContainerStyle={{ paddingBottom: bottom }}
        />
      </CardsInViewContext>
      <View style={[styles.top, { height: topInset - space.s }]}>
        <HeaderFade />
      </View>
      {openedPost && (
        <CommentSheet
          visible={opened?.sheet === 'comments'}
          targetType="run_post"
          targetId={openedPost.id}
          title="Comments"
          initialCount={openedPost.commentCount}
          onClose={close}
          onGone={() => void loadPost(openedPost.id)}
          onCountChange={(count) => setCommentCount(openedPost.id, count)}
        />
      )}
      {openedPost && opened?.sheet === 'caption' && <CaptionEditor post={openedPost} onClose={close} />}
      <ShareRunImageSheet post={opened?.sheet === 'image' ? openedPost : null} onClose={close} />
    </View>
  );
}

/**
 * Outside the component, so the list gets the same function with each render.
 */
const sketchPost = ({ item }: { item: ActivityPostCard }) => <PostSketch post={item} />;

const SkeletonCards = () => [0, 1, 2].map((index) => <SkeletonCard key={index} index={index} />);

/**
 * An empty feed has two causes, each with its own way out. If kinds are hidden, the button clears
 * that setting and refreshes; otherwise it leads to people to follow.
 */
function NoPosts() {
  const isFiltered = useSettingsStore((store) => store.feedHiddenKinds.length > 0);
  if (isFiltered) {
    return (
      <EmptyState
        icon="tune-variant"
        title="No posts of this kind yet"
        message="Your feed hides the others."
        actions={[{ label: 'Show all posts', onPress: () => void hideKinds([]) }]}
      />
    );
  }
  return (
    <EmptyState
      icon="run-fast"
      title="No shared runs yet"
      message="Finish a run and choose “Post to feed” — runs shared by you and people you follow show up here."
      actions={[
        {
          label: 'Find people to follow',
          icon: 'account-search-outline',
          onPress: () => openSection('/(tabs)/explore'),
        },
      ]}
    />
  );
}

/**
 * `top` lies over the list, so it lets touches through to the cards that pass under it.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: color.ground },
  message: { justifyContent: 'center' },
  /** Cards vanish below what floats there. */
  top: { position: 'absolute', top: 0, left: 0, right: 0, backgroundColor: color.ground, pointerEvents: 'none' },
});
