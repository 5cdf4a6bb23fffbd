/*
 * Stands in for the full card during fast scrolling: it draws the frame, a plain disc for the
 * face, the name and the caption, and replaces the rest by empty padding. heightBelow adds up that
 * padding under the same conditions by which RunPostCard shows its parts. The two must therefore
 * change together, or the feed shifts when one takes the other's place.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { useRunningStore } from '@/running/store';
import { color, maxAppWidth, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { inkValue } from '@/shell/widgets/look/ink';

import type { ActivityPostCard } from '../records';
import { DRAWN_ROUTE, hasRouteArea, isRouteDrawn, ROUTE_ASPECT } from './RouteArea';
import { accentOf, displayName, facepileText, layoutOf, prText } from './texts';

const STRIPE = 4;
/**
 * The heights from here on leave out the gaps between parts, which heightBelow adds; only RECORDS
 * includes the chip's own top margin.
 */
const FIGURES = 48;
const RACE = 152;
const ACHIEVEMENT = 142;
const SPLITS = 44;
const RECORDS = 24 + space.s;
const FOOTER = 44;
/** With a shoe above the names of who gave kudos. */
const HIGH_FOOTER = 46;
const COMMENT_LINE = 18;

/** How high everything is that stands below a post's caption. */
function heightBelow(post: ActivityPostCard, width: number): number {
  const { media, splits, latestComment, commentCount, runType } = post;
  const layout = layoutOf(post);
  const isRun = layout === 'run';
  const hasWay = isRun && hasRouteArea(post);
  const inner = width - STRIPE - 2 * space.l;
  // The way spans the card without side padding, unlike the media, which get the inner width at
  // 4:3. On a card 390 wide, a stripe of 4 leaves 386, and 386 / 1.6 gives 241.25.
  const way = isRouteDrawn(post) ? DRAWN_ROUTE : (width - STRIPE) / ROUTE_ASPECT;
  // Reads the store once without subscribing, so a sketch isn't redrawn when the summary changes.
  const hasRecords = isRun && prText(post, useRunningStore.getState().summary) !== '';
  // Absent parts are filtered out so that the length gives the number of gaps. The footer's entry
  // is a number in either case, so the length is at least 1 and the gaps never turn negative.
  const lower = [
    media.length > 0 && (inner * 3) / 4,
    splits.length > 1 && SPLITS,
    hasRecords && RECORDS,
    post.shoe && facepileText(post) ? HIGH_FOOTER : FOOTER,
    latestComment && 2 * space.xs + COMMENT_LINE * (commentCount > 1 ? 2 : 1),
  ].filter((part): part is number => typeof part === 'number');
  return [
    isRun && space.m + (runType === 'race' ? RACE : FIGURES),
    layout === 'achievement' && space.m + ACHIEVEMENT,
    hasWay && space.l + way,
    hasWay ? space.xs : space.m,
    ...lower,
    (lower.length - 1) * space.xs,
    space.s,
  ].reduce<number>((sum, part) => sum + (part || 0), 0);
}

/** A post while the feed flies by: its frame, who wrote it and what they say. */
export function PostSketch({ post }: { post: ActivityPostCard }) {
  const width = Math.min(useWindowDimensions().width, maxAppWidth);
  const isLarge = layoutOf(post) === 'text';
  return (
    <View style={[styles.card, { borderLeftColor: inkValue(accentOf(post)), paddingBottom: heightBelow(post, width) }]}>
      <View style={styles.face} />
      <AppText type="bodyStrong" numberOfLines={1} style={styles.name}>
        {displayName(post)}
      </AppText>
      {post.caption !== '' && <AppText style={[styles.caption, isLarge && styles.large]}>{post.caption}</AppText>}
    </View>
  );
}

const FACE = 38;

const styles = StyleSheet.create({
  card: {
    marginBottom: space.s,
    paddingTop: space.m,
    paddingHorizontal: space.l,
    borderLeftWidth: STRIPE,
    backgroundColor: color.card,
  },
  face: {
    position: 'absolute',
    top: space.m,
    left: space.l,
    width: FACE,
    height: FACE,
    borderRadius: radius.pill,
    backgroundColor: color.control,
  },
  name: { height: FACE, paddingLeft: FACE + space.m, fontWeight: '700' },
  caption: { marginTop: space.m },
  large: { fontSize: 18, lineHeight: 26 },
});
