/*
 * Puts one feed post together: its layout decides which blocks appear, and the accent colours the
 * frame. Touches on the card run through useTaps, which either opens the post or gives kudos, and
 * two counters pass a double tap on to the animations. State is bound to the post's id, because a
 * list row may be handed another post without being mounted anew. Drawing again depends solely on
 * the identity of the post object, so a changed post has to arrive as a new object.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Eased } from '@/shell/widgets/look/Eased';
import { gradient } from '@/shell/widgets/look/gradient';
import { inkValue } from '@/shell/widgets/look/ink';
import { Touchable } from '@/shell/widgets/Touchable';

import { RunPostMediaGallery } from '../gallery/RunPostMediaGallery';
import { useIsActive } from '../list/cardsInView';
import type { ActivityPostCard } from '../records';
import { useTaps } from '../useTaps';
import { Achievement } from './Achievement';
import { CenterBoltFlash } from './motion/CenterBoltFlash';
import { RaceBurst } from './motion/RaceBurst';
import { RiseIn } from './motion/RiseIn';
import { LatestComment, PostFooter, PrChip } from './PostFooter';
import { PostHeader } from './PostHeader';
import { RefusedChanges } from './RefusedChanges';
import { RaceFigures, RunFigures } from './RunFigures';
import { hasRouteArea, RouteArea } from './RouteArea';
import { Splits } from './Splits';
import { accentOf, displayName, layoutOf } from './texts';
import { UnsentNote } from './UnsentNote';
import { usePostState } from './usePostState';

export interface RunPostCardProps {
  post: ActivityPostCard;
  onLike(): void;
  onComments(): void;
  onLongPress(): void;
}

const LONG_PRESS_MS = 400;

/**
 * One post of the feed. A tap opens it, two give kudos. It is drawn again for another post, not for other functions:
 * these have to stay right for the same post.
 */
export const RunPostCard = memo(
  function RunPostCard({ post, ...on }: RunPostCardProps) {
    const router = useRouter();
    const { id, caption, likedByMe, pending } = post;
    // The id becomes one segment of the path, so it is encoded: a slash in it would otherwise lead
    // to another route.
    const open = () => router.push(`/activity/${encodeURIComponent(id)}`);
    // A count and not a flag, because it is also the key of CenterBoltFlash: going from 1 to 2
    // mounts a new one, which plays again. At 0 nothing is mounted.
    const [flashes, setFlashes] = usePostState(id, 0);
    // Goes up only when a double tap really gives kudos, whereas flashes also goes up on a post
    // that is already liked. The footer hands it to the bolt.
    const [bursts, setBursts] = usePostState(id, 0);
    // The id is passed along so that a tap still waiting for its second is dropped when the row
    // goes to another post.
    const { tap, touch } = useTaps(
      {
        onSingle: open,
        onDouble() {
          // A pending post takes no kudos by tapping, just as it shows UnsentNote in place of the
          // footer with its buttons.
          if (pending) return;
          // The footer's bolt calls the same onLike for liked posts too, so this check is what
          // keeps a double tap from taking kudos back.
          if (!likedByMe) {
            on.onLike();
            setBursts(bursts + 1);
          }
          setFlashes(flashes + 1);
        },
      },
      id,
    );

    const layout = layoutOf(post);
    const isRun = layout === 'run';
    const hasWay = isRun && hasRouteArea(post);
    const isRace = isRun && post.runType === 'race';
    // Built outside the function that draws the pressed state. A press then reruns only that
    // function and gets the same element, so React needn't go through the card's contents again.
    const content = (
      <>
        <View style={styles.inside}>
          <PostHeader post={post} />
          {caption !== '' && (
            <AppText type="body" style={layout === 'text' && styles.large}>
              {caption}
            </AppText>
          )}
          {post.isMine && <RefusedChanges post={post} />}
          {layout === 'achievement' && <Achievement post={post} />}
          {isRun && <RiseIn postId={id}>{isRace ? <RaceFigures post={post} /> : <RunFigures post={post} />}</RiseIn>}
        </View>
        {isRace && <RaceBurst key={id} postId={id} />}
        {hasWay && (
          <View style={styles.way}>
            <RouteArea post={post} onOpen={open} />
          </View>
        )}
        <View style={[styles.inside, styles.lower, hasWay && styles.belowWay]}>
          {post.media.length > 0 && <CardMedia key={id} post={post} />}
          {post.splits.length > 1 && <Splits post={post} />}
          {isRun && <PrChip post={post} />}
          {pending ? (
            <UnsentNote post={post} />
          ) : (
            <PostFooter post={post} burstSignal={bursts} onLike={on.onLike} onComments={on.onComments} />
          )}
          <LatestComment post={post} onPress={on.onComments} />
        </View>
        {flashes > 0 && <CenterBoltFlash key={flashes} />}
      </>
    );
    return (
      <Touchable
        role="article"
        aria-label={`Post by ${displayName(post)}`}
        delayLongPress={LONG_PRESS_MS}
        onPress={tap}
        onLongPress={on.onLongPress}
        onStartShouldSetResponderCapture={() => {
          // The capture phase reaches the card before the button under the finger, so useTaps
          // hears of that touch as well and can drop a waiting tap. Otherwise a tap on the card
          // followed by one on Comments would open both. Returning false leaves the touch to the
          // button.
          touch();
          return false;
        }}
        style={[styles.place, pending && !post.failure && styles.pending]}
      >
        {({ pressed }) => (
          <Eased
            at={pressed ? 1 : 0}
            opacity={[1, 0.9]}
            scale={[1, 0.985]}
            duration={pressed ? 110 : 160}
            style={[styles.card, frameOf(inkValue(accentOf(post)), isRace)]}
          >
            {content}
          </Eased>
        )}
      </Touchable>
    );
  },
  (before, next) => before.post === next.post,
);

/**
 * A component of its own, so that a change of useIsActive redraws the gallery and not the whole
 * card. Posts without media never run the hook.
 */
function CardMedia({ post: { id, media, pending } }: { post: ActivityPostCard }) {
  return <RunPostMediaGallery media={media} isWaiting={pending} isActive={useIsActive(id)} />;
}

/**
 * Shared by all cards. It holds at most two frames for each accent, one for races and one for the
 * rest, so it stays small.
 */
const frames = new Map<string, object>();

/** The stripe at the edge and a wash below the top, both in the run's colour. */
function frameOf(accent: string, isRace: boolean): object {
  // The key is also the first colour of the wash: the accent with an alpha of 29 in hex, about 16
  // per cent, for a race, or 0f, about 6 per cent. From there it fades to full transparency at
  // 120px.
  const key = `${accent}${isRace ? '29' : '0f'}`;
  const known = frames.get(key);
  if (known) return known;
  const frame = { borderLeftColor: accent, ...gradient(`to bottom, ${key}, ${accent}00 120px`) };
  frames.set(key, frame);
  return frame;
}

/**
 * The stripe's width, the paddings and the large caption's type are repeated in PostSketch, so a
 * change here is needed there too.
 */
const styles = StyleSheet.create({
  place: { paddingBottom: space.s },
  card: { borderLeftWidth: 4, backgroundColor: color.card },
  pending: { opacity: 0.6 },
  inside: { gap: space.m, paddingTop: space.m, paddingHorizontal: space.l },
  lower: { gap: space.xs, paddingBottom: space.s },
  way: { marginTop: space.l },
  belowWay: { paddingTop: space.xs },
  large: { fontSize: 18, lineHeight: 26 },
});
