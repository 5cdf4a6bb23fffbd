/*
 * Shows a route on a map in one of two ways. A finished route is framed as a whole, with its ends
 * marked and a drawing of it beneath until the map has faded in. A route being followed keeps its
 * newest point in the middle and has neither marks nor drawing. Where there is no place to open
 * the map at, a short text stands instead.
 */
import { memo, useCallback, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { BASE_URL } from '@/core/api/address';
import { MapView } from '@/native/map/MapView';
import { color, mapColor, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Eased } from '@/shell/widgets/look/Eased';
import { Icon } from '@/shell/widgets/Icon';

import type { RoutePoint } from '@/core/route';
import { regionForRoute } from '../routeShape';
import { endsOf, lineOf, wholeSight } from '../wayOnMap';
import { RouteDrawing } from './RouteDrawing';

export interface RouteMapProps {
  /**
   * Compared by identity, here and in the memos below: a longer route has to come as a new array,
   * or nothing is redrawn.
   */
  route: readonly RoutePoint[];
  /** While a run is recorded: shows where the runner is and keeps the newest point in the middle. */
  follow?: boolean;
  /** Where the map opens while the route has fewer than two points. */
  center?: RoutePoint | null;
  height?: number | 'fill';
  rounded?: boolean;
  /** Six hex digits. */
  accent?: string;
}

/**
 * With `||` an empty setting falls back to the server's own style too.
 */
const STYLE_ADDRESS = process.env.EXPO_PUBLIC_MAP_STYLE_URL || `${BASE_URL}/api/map/style.json`;

/** A run's way on the map. The way itself is there at once; the map takes its place when it is ready. */
export const RouteMap = memo(function RouteMap({
  route,
  follow = false,
  center = null,
  height = 220,
  rounded = true,
  accent = color.accent,
}: RouteMapProps) {
  // Stays true once set, so a route that changes later doesn't hide the map again.
  const [isReady, setIsReady] = useState(false);
  // Keeps its identity, so `MapView` doesn't get a new callback at each render.
  const showMap = useCallback(() => setIsReady(true), []);
  const way = useMemo(() => lineOf(route, accent), [route, accent]);
  // Needs two points, as a single one has no extent to frame and no separate ends.
  const isWhole = !follow && route.length > 1;
  const sight = useMemo(() => (isWhole ? wholeSight(route) : undefined), [route, isWhole]);
  const marks = useMemo(() => (isWhole ? endsOf(route) : []), [route, isWhole]);

  // A lone recorded point isn't used as a place: with one point and no `center` the result is
  // empty, and the text shows. With a `center` the map opens there.
  const shown = route.length > 1 ? route : center ? [center] : [];
  const box = [styles.box, height === 'fill' ? styles.fill : { height }, rounded && styles.rounded];
  if (shown.length === 0) {
    return (
      <View style={[box, styles.empty]}>
        <Icon name="satellite-variant" size={26} color="muted" />
        <AppText type="small" color="soft">
          {follow ? 'Waiting for GPS…' : 'No route recorded'}
        </AppText>
      </View>
    );
  }
  // The map is mounted at once though it can't be seen yet, because it has to load before it can
  // call `onReady`. The drawing stays beneath it while it fades in.
  return (
    <View style={box}>
      {sight && <RouteDrawing line={way} marks={marks} sight={sight} />}
      <Eased at={isReady ? 1 : 0} opacity={[0, 1]} style={StyleSheet.absoluteFill}>
        <MapView
          styleAddress={STYLE_ADDRESS}
          colors={{ ground: mapColor.ground, text: mapColor.text, position: accent }}
          region={regionForRoute(shown)}
          sight={sight}
          middle={follow ? route.at(-1) : undefined}
          line={way}
          marks={marks}
          showsPosition={follow}
          onReady={showMap}
        />
      </Eased>
    </View>
  );
});

const styles = StyleSheet.create({
  box: { overflow: 'hidden', backgroundColor: mapColor.ground },
  fill: { flex: 1 },
  rounded: { borderWidth: 1, borderColor: color.line, borderRadius: radius.card },
  empty: { alignItems: 'center', justifyContent: 'center', gap: space.s },
});
