/*
 * Shows one post with its figures, route, media, splits and comments. The post itself is read from
 * the feed store; loading puts it there and returns just a word on how the request went, which
 * decides what appears when no card is found. Likes and comment counts go back through the same
 * store, so the feed and this screen show the same card. A post still waiting to be sent gets a
 * note in place of likes and comments.
 */
import { useCallback, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { router, useLocalSearchParams } from 'expo-router';

import { Picture } from '@/shell/widgets/pictures/Picture';
import { RouteMap } from '@/running/widgets/RouteMap';
import { goBack } from '@/shell/navigation';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, mapColor, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { whenSignedIn } from '@/shell/whenSignedIn';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { gradient } from '@/shell/widgets/look/gradient';
import { inkValue } from '@/shell/widgets/look/ink';
import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { Touchable } from '@/shell/widgets/Touchable';
import { CommentSheet } from '@/social/comments/widgets/CommentSheet';

import { Achievement } from '../card/Achievement';
import { PostFooter } from '../card/PostFooter';
import { PostHeader } from '../card/PostHeader';
import { RefusedChanges } from '../card/RefusedChanges';
import { RunFigures } from '../card/RunFigures';
import { SplitRows } from '../card/Splits';
import { accentOf, layoutOf } from '../card/texts';
import { UnsentNote } from '../card/UnsentNote';
import { findCard } from '../feed';
import { RunPostMediaGallery } from '../gallery/RunPostMediaGallery';
import { SkeletonCard } from '../list/SkeletonCard';
import type { ActivityPostCard } from '../records';
import { useActivityFeedStore } from '../store';

/** One post in full, from the feed, a link or a notification. */
export function ActivityDetailScreen() {
  const { postId, commentId } = useLocalSearchParams<{ postId: string; commentId?: string }>();
  // A card that the feed already has is drawn at once, before loadPost has answered, and changes
  // to it redraw the screen.
  const post = useActivityFeedStore((store) => findCard(store, postId));
  const loadPost = useActivityFeedStore((store) => store.loadPost);
  // Undefined means that no request has finished yet, which shows the skeleton. A retry doesn't
  // reset it, so the "not loaded" view stays until the next answer.
  const [answer, setAnswer] = useState<Awaited<ReturnType<typeof loadPost>>>();
  // Stays the same function for the same post, so the hook below isn't handed a new one at each
  // render.
  const load = useCallback(async () => setAnswer(await loadPost(postId)), [loadPost, postId]);
  useLoadWhenShown(load);

  // The card is tested first: if a reload fails while the store still has the post, the post stays
  // on screen. Without a card, 'unanswered' offers a retry, and both 'gone' and 'known' end at
  // "Activity not found".
  return (
    <View style={styles.screen}>
      <ScreenHeader title="Activity" onBack={() => goBack('/workouts/live_feed')} />
      {post ? (
        <Activity post={post} commentId={commentId} />
      ) : answer === undefined ? (
        <SkeletonCard index={0} />
      ) : (
        <View style={styles.middle}>
          {answer === 'unanswered' ? (
            <NotLoaded what="This activity" onRetry={() => void load()} />
          ) : (
            <EmptyState
              icon="run-fast"
              title="Activity not found"
              message="This post may have been removed, or it isn't in your feed."
            />
          )}
        </View>
      )}
    </View>
  );
}

/**
 * When the comment sheet reports the post gone, loadPost asks the server again. If that drops the
 * card from the store, the parent finds no post, and an earlier 'known' then leads to "Activity
 * not found".
 */
function Activity({ post, commentId }: { post: ActivityPostCard; commentId?: string }) {
  const toggleLike = useActivityFeedStore((store) => store.toggleLike);
  const setCommentCount = useActivityFeedStore((store) => store.setCommentCount);
  const loadPost = useActivityFeedStore((store) => store.loadPost);
  // A commentId, as from a notification, opens the sheet on the first render. It is just the
  // starting value: once closed, the sheet stays closed until the person opens it.
  const [hasComments, setHasComments] = useState(Boolean(commentId));
  const bottom = useBottomSpace();
  // The header's gradient appends two hex digits of opacity to this colour, so inkValue has to
  // give six-digit hex: 0f is 15 of 255, about 6 %, fading to 00 at 120px.
  const accent = accentOf(post);
  const layout = layoutOf(post);
  // While `pending` holds, the id is the phone's own name for the post, which the server doesn't
  // know. That is why neither the footer nor the comment sheet, which both work with this id, is
  // rendered then.
  const { id, caption, media, pending, splits } = post;
  // A lone split would say no more than the run's own figures, so the heading and rows need at
  // least two: [312] shows nothing, [312, 305] shows both.
  return (
    <ScrollView contentContainerStyle={[styles.parts, { paddingBottom: bottom }]}>
      <View
        style={[styles.inside, styles.first, gradient(`to bottom, ${inkValue(accent)}0f, ${inkValue(accent)}00 120px`)]}
      >
        <Touchable
          role="link"
          disabled={pending}
          onPress={() => router.push(`/users/${encodeURIComponent(post.username)}`)}
        >
          <PostHeader post={post} avatarSize={44} />
        </Touchable>
        {caption !== '' && <AppText style={layout === 'text' && styles.large}>{caption}</AppText>}
        {post.isMine && <RefusedChanges post={post} />}
        {layout === 'achievement' && <Achievement post={post} />}
        {layout === 'run' && <RunFigures post={post} isWhole />}
      </View>
      <Way post={post} />
      <View style={styles.inside}>
        {media.length > 0 && <RunPostMediaGallery media={media} isWaiting={pending} isActive />}
        {splits.length > 1 && (
          <View>
            <AppText type="over" color="soft" style={styles.heading}>
              SPLITS
            </AppText>
            <SplitRows splits={splits} accent={accent} />
          </View>
        )}
        {pending ? (
          <UnsentNote post={post} />
        ) : (
          <PostFooter
            post={post}
            onLike={() => whenSignedIn(() => toggleLike(id))}
            onComments={() => setHasComments(true)}
          />
        )}
      </View>
      {!pending && (
        <CommentSheet
          visible={hasComments}
          targetType="run_post"
          targetId={id}
          title="Comments"
          initialCount={post.commentCount}
          focusCommentId={commentId ?? null}
          onClose={() => setHasComments(false)}
          onGone={() => void loadPost(id)}
          onCountChange={(count) => setCommentCount(id, count)}
        />
      )}
    </ScrollView>
  );
}

/**
 * Kept outside the component so that Picture gets the same function at every render.
 */
const nothing = () => {};

/**
 * Prefers a map drawn from the route's points, then the server's picture, then nothing.
 */
function Way({ post }: { post: ActivityPostCard }) {
  const { mapPreview, route } = post;
  // A line needs two points; a run with one or none falls through to the picture.
  if (layoutOf(post) === 'run' && route.length > 1) {
    return <RouteMap route={route} height={320} rounded={false} accent={inkValue(accentOf(post))} />;
  }
  // Nothing is shown while the picture is still being made. When a later look replaces the card in
  // the store, this runs again with the new status.
  if (mapPreview?.status !== 'ready' || !mapPreview.url) return null;
  return (
    <View style={styles.picture}>
      <Picture source={{ uri: mapPreview.url }} fit="contain" onLoad={nothing} />
    </View>
  );
}

/**
 * The side padding sits in `inside` and not in `parts`, so the map between the two padded blocks
 * reaches the screen's edges. The picture's height follows its width: 400 wide gives 250 high.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  middle: { flex: 1, justifyContent: 'center' },
  // Whatever a post doesn't have leaves no room behind.
  parts: { gap: space.l },
  inside: { gap: space.l, paddingHorizontal: space.l },
  first: { paddingTop: space.l },
  large: { fontSize: 18, lineHeight: 26 },
  picture: { aspectRatio: 1.6, backgroundColor: mapColor.ground },
  heading: { marginBottom: space.s },
});
