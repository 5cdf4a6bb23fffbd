/*
 * Shows the way of a run in one of three forms: the finished map picture, a line drawn from the
 * route's points, or a note that the picture is being prepared. The two exported checks tell other
 * code, from the post alone, whether the way is drawn and whether there is an area at all. Card
 * spacing and the sketch's height rest on them, so they must keep in step with the branches of
 * RouteArea.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { endsOf, lineOf, wholeSight } from '@/running/wayOnMap';
import { RouteDrawing } from '@/running/widgets/RouteDrawing';
import { mapColor, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { inkValue } from '@/shell/widgets/look/ink';
import { Touchable } from '@/shell/widgets/Touchable';

import { RowPicture } from '../gallery/RowPicture';
import type { ActivityPostCard } from '../records';
import { accentOf } from './texts';
import { usePostState } from './usePostState';

/** Of the picture, and the height of the way alone. */
export const ROUTE_ASPECT = 1.6;
/**
 * A fixed height, whereas the picture's height follows from its width through ROUTE_ASPECT.
 */
export const DRAWN_ROUTE = 220;

/** There is no picture yet. */
export const isRouteDrawn = ({ mapPreview, route }: ActivityPostCard): boolean =>
  route.length > 1 && !(mapPreview?.status === 'ready' && mapPreview.url);

/** Whether there is anything to show of the way. */
export const hasRouteArea = ({ mapPreview, route }: ActivityPostCard): boolean =>
  route.length > 1 || mapPreview?.status === 'pending' || (mapPreview?.status === 'ready' && Boolean(mapPreview.url));

/** The way of a run as a still picture; the way alone while there is none. */
export function RouteArea({ post, onOpen }: { post: ActivityPostCard; onOpen(): void }) {
  const { mapPreview, route } = post;
  const address = mapPreview?.status === 'ready' ? mapPreview.url : null;
  // The failure belongs to the address, not to the post: when a new picture arrives under another
  // address, it gets its own attempt.
  const [hasFailed, setHasFailed] = usePostState(address ?? '', false);

  // The picture comes first. Once it has failed to load, control falls through to the drawn way,
  // or to nothing if there are too few points.
  if (address && !hasFailed) {
    return (
      <Touchable role="link" aria-label="Route" onPress={onOpen} style={styles.picture}>
        <RowPicture key={address} address={address} fit="cover" onError={() => setHasFailed(true)} />
      </Touchable>
    );
  }
  // A line needs two points, so a route with a single one is treated like an empty route. While
  // the picture is pending, the hint lies over the drawing.
  if (route.length > 1) {
    return (
      <Touchable role="link" aria-label="Route" onPress={onOpen} style={styles.way}>
        <Way post={post} />
        {mapPreview?.status === 'pending' && (
          <AppText type="caption" color="muted" style={styles.hint}>
            Preparing route preview…
          </AppText>
        )}
      </Touchable>
    );
  }
  if (mapPreview?.status !== 'pending') return null;
  return (
    <View style={[styles.picture, styles.waiting]}>
      <Icon name="map-clock-outline" color="muted" />
      <AppText type="small" color="soft">
        Preparing route preview…
      </AppText>
    </View>
  );
}

function Way({ post }: { post: ActivityPostCard }) {
  const { route } = post;
  const accent = inkValue(accentOf(post));
  // Line, end marks and sight are worked out again only for another route array or accent. The
  // comparison is by identity, so a route changed in place would keep its old drawing.
  const drawing = useMemo(
    () => ({ line: lineOf(route, accent), marks: endsOf(route), sight: wholeSight(route) }),
    [route, accent],
  );
  return <RouteDrawing {...drawing} />;
}

const styles = StyleSheet.create({
  picture: { aspectRatio: ROUTE_ASPECT, backgroundColor: mapColor.ground },
  way: { height: DRAWN_ROUTE, backgroundColor: mapColor.ground },
  hint: { position: 'absolute', right: space.s, bottom: space.xs },
  waiting: { alignItems: 'center', justifyContent: 'center', gap: space.s },
});
