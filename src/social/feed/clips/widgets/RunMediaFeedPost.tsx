/*
 * Shows a shared run as one clip, with its photos and videos as pages of a `Pager`, or as a single
 * page without one. The index of the page in sight and the pause flag are held here, and what each
 * `RunMediaPage` may load or play is derived from them and from the clip's own state. Turning a
 * page updates the index, which moves the dots as well. Likes and opening the author go to the
 * clip actions.
 */
import { memo, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { CountedButton, LikeButton } from '@/exercises/film/RailButton';
import { kilometres } from '@/core/format';
import { Pager } from '@/shell/gestures/Pager';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';
import { Touchable } from '@/shell/widgets/Touchable';

import { Dots } from '../../gallery/Dots';
import { likeClip, openAuthor } from '../clipActions';
import { paceText } from '../labels';
import type { RunClip } from '../records';
import { ClipComments } from './ClipComments';
import { ClipLayout, useIsLow } from './ClipLayout';
import type { ClipProps } from './FeedVideoPost';
import { RunMediaPage } from './RunMediaPage';

/** A shared run with its photos and its video as pages, over the whole screen. */
export const RunMediaFeedPost = memo(function RunMediaFeedPost(props: ClipProps<RunClip>) {
  const { post, isActive, shouldPreload, onBegin } = props;
  const { media } = post;
  // Decides three things together: the media cover the area instead of fitting inside it, the
  // layout isn't told to end above, and the rail's buttons stand in a row.
  const isLow = useIsLow();
  const [current, setCurrent] = useState(0);
  const [isPaused, setIsPaused] = useState(false);
  const [isCommenting, setIsCommenting] = useState(false);

  // Its first page is there at once: what follows need not wait.
  useEffect(() => {
    // Reported again each time the clip becomes active. The key lets the feed ignore a report from
    // a clip that is no longer the one in sight.
    if (isActive) onBegin(post.key);
  }, [isActive, onBegin, post.key]);

  // All pages of an active or preloaded clip may load their video, but at most one is current:
  // with `current` at 1, only the second may play, and none may while the clip is inactive.
  const pages = media.map((medium, index) => (
    <RunMediaPage
      key={medium.id}
      medium={medium}
      isLoaded={isActive || shouldPreload}
      isCurrent={isActive && index === current}
      isPaused={isPaused}
      fit={isLow ? 'cover' : 'contain'}
      onTogglePaused={() => setIsPaused(!isPaused)}
    />
  ));
  return (
    <>
      <ClipLayout
        endsAbove={!isLow}
        about={<AboutRun post={post} />}
        rail={
          <View style={[styles.rail, isLow && styles.across]}>
            <LikeButton
              isLiked={post.likedByMe}
              likedColor="accent"
              count={post.likeCount}
              onPress={() => likeClip(post)}
            />
            <CountedButton
              icon="comment-outline"
              label="Comments"
              count={post.commentCount}
              unit="comments"
              onPress={() => setIsCommenting(true)}
            />
          </View>
        }
      >
        {media.length === 1 ? (
          pages
        ) : (
          <Pager
            offscreenPageLimit={1}
            onPageSelected={({ nativeEvent }) => {
              // The position counts from 0, like the index in `pages`. The pause flag is shared by
              // all pages, so it is cleared here: otherwise a video paused on one page would leave
              // the next page's video standing still.
              setCurrent(nativeEvent.position);
              setIsPaused(false);
            }}
            style={styles.pages}
          >
            {pages}
          </Pager>
        )}
      </ClipLayout>
      {media.length > 1 && (
        <View style={styles.dots}>
          <Dots count={media.length} page={current} bottom={0} />
        </View>
      )}
      {isCommenting && <ClipComments clip={post} onClose={() => setIsCommenting(false)} />}
    </>
  );
});

function AboutRun({ post }: { post: RunClip }) {
  // `kilometres` is given metres, so 5.2 km goes in as 5200. The duration is rounded to whole
  // minutes: 1770 s is 29.5 and reads as 30 min. An absent or empty username falls back to
  // 'runner', and to '?' for the avatar.
  const { createdByProfile: author, caption, distanceKm, paceSPerKm, durationS } = post;
  return (
    <>
      <Touchable
        role="button"
        aria-label={author?.username ? `Profile of ${author.username}` : 'Profile'}
        onPress={() => openAuthor(post)}
        style={styles.person}
      >
        <CachedAvatar uri={author?.avatarUrl} size={36} label={author?.username || '?'} />
        <AppText type="bodyStrong" numberOfLines={1} style={styles.username}>
          @{author?.username || 'runner'}
        </AppText>
      </Touchable>
      <AppText numberOfLines={2}>{caption || 'Shared a run'}</AppText>
      <AppText type="figureS" color="accent">
        {`${kilometres(distanceKm * 1000)} · ${paceText(paceSPerKm)} · ${Math.round(durationS / 60)} min`}
      </AppText>
    </>
  );
}

const styles = StyleSheet.create({
  pages: { flex: 1 },
  rail: { gap: space.m },
  across: { flexDirection: 'row' },
  person: { alignSelf: 'flex-start', flexDirection: 'row', alignItems: 'center', gap: space.s },
  username: { flexShrink: 1 },
  /** Below what floats over all clips. */
  dots: { position: 'absolute', top: 88, left: 0, right: 0, pointerEvents: 'none' },
});
