/*
 * Draws the map on the phone with MapLibre's native view; line, marks and position are its
 * children, and the makers' names lie over it as text. Nothing is drawn until `useMapStyle` has a
 * style. The camera is moved by effects that wait for `isReady`, which is set once the map has
 * loaded, and then follow each new `sight` or `middle`.
 */
import { Camera, GeoJSONSource, Layer, Map, Marker, UserLocation } from '@maplibre/maplibre-react-native';
import type { CameraRef, MapProps } from '@maplibre/maplibre-react-native';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { boundsOf, lineData, lngLat, strokeStyle } from './toLibrary';
import type { MapView as MapViewType, MapViewProps } from './types';
import { useMapStyle } from './useMapStyle';

const MOVE_MS = 500;

/**
 * The library would also take an address as a string. Here the style is an object, because
 * `makersOf` has to read its sources.
 */
type MapStyle = Exclude<MapProps['mapStyle'], string>;

/** Whose data the map is made of, as far as the style itself says it. */
const makersOf = ({ sources }: MapStyle): string =>
  Object.values(sources)
    .flatMap((source) => ('attribution' in source && source.attribution) || [])
    .map((text) => text.replace(/<[^>]*>/g, ''))
    .join(' · ');

export const MapView = function MapView({
  styleAddress,
  colors,
  region,
  sight,
  middle,
  line,
  marks,
  showsPosition,
  onReady,
}: MapViewProps) {
  const camera = useRef<CameraRef>(null);
  const [isReady, setIsReady] = useState(false);
  const style = useMapStyle<MapStyle>(styleAddress, colors.ground);
  // `isReady` is a dependency so that a `sight` given before the map has loaded is made up for
  // then. React compares by identity: an equal `sight` in a new object fits the map again, and
  // undoes what the person has moved.
  useEffect(() => {
    if (!isReady || !sight) return;
    const { region: whole, margin } = sight;
    camera.current?.fitBounds(boundsOf(whole), {
      padding: { top: margin, right: margin, bottom: margin, left: margin },
      duration: 0,
    });
  }, [isReady, sight]);
  // Effects run in their order, so with both given at loading the map first jumps to the whole
  // `sight`, then glides to `middle`. A new `middle` that comes during a glide starts the next one
  // from there.
  useEffect(() => {
    if (isReady && middle) camera.current?.easeTo({ center: lngLat(middle), duration: MOVE_MS });
  }, [isReady, middle]);

  // Has to stay below the hooks, since React needs the same ones in every render.
  if (!style) return null;
  const makers = makersOf(style);
  return (
    <>
      <Map
        style={StyleSheet.absoluteFill}
        mapStyle={style}
        // The other kind of view has no round corners.
        androidView="texture"
        touchPitch={false}
        compass={false}
        logo={false}
        // The library's button leads to the names that the style doesn't have.
        attribution={!makers}
        tintColor={colors.text}
        onDidFinishLoadingMap={() => {
          setIsReady(true);
          onReady();
        }}
      >
        <Camera ref={camera} initialViewState={{ bounds: boundsOf(region) }} />
        <GeoJSONSource id="line" data={lineData(line.points)}>
          {line.strokes.map((stroke, index) => (
            <Layer key={index} id={`line${index}`} type="line" {...strokeStyle(stroke)} />
          ))}
        </GeoJSONSource>
        {marks.map(({ at, color, title, size }) => (
          <Marker key={title} lngLat={lngLat(at)}>
            <View
              accessible
              aria-label={title}
              style={[styles.mark, { width: size, height: size, borderColor: colors.ground, backgroundColor: color }]}
            />
          </Marker>
        ))}
        {showsPosition && <UserLocation />}
      </Map>
      <Text style={[styles.makers, { color: colors.text }]}>{makers}</Text>
    </>
  );
} satisfies MapViewType;

/**
 * A radius of 999 is far above half a mark's width, 12 for one of 24 points, so marks become
 * circles without a radius worked out from `size`.
 */
const styles = StyleSheet.create({
  mark: { borderWidth: 3, borderRadius: 999 },
  makers: { position: 'absolute', right: 8, bottom: 2, fontSize: 11, lineHeight: 16 },
});
