/*
 * Draws the map in a browser with MapLibre GL, which is loaded on demand. One effect makes the
 * library's map as soon as there is a style, and removes it on leaving. The others wait for
 * `open`, which holds that map and its library, and bring line, view, marks and position onto it.
 * The line travels inside the style, so a change of either goes through `setStyle`. Marks and
 * position are page elements that get their look from `mapRules`.
 */
import type { Map as LibraryMap, StyleSpecification } from 'maplibre-gl';
import { useEffect, useEffectEvent, useRef, useState, type CSSProperties } from 'react';

import { boundsOf, lineData, lngLat, strokeStyle } from './toLibrary';
import { mapRules } from './mapRules';
import type { MapLine, MapView as MapViewType, MapViewProps } from './types';
import { useMapStyle } from './useMapStyle';

type Library = typeof import('maplibre-gl');

/**
 * Names the source and begins the layers' ids: two strokes give `line0` and `line1`, and the later
 * one is drawn on top.
 */
const LINE = 'line';
const MOVE_MS = 500;

/** It is large, and comes with the first map. */
const loadLibrary = (): Promise<Library> => import('maplibre-gl');

/** The line is a part of the style: given a new one, the library changes only what differs. */
const withLine = (style: StyleSpecification, { points, strokes }: MapLine): StyleSpecification => ({
  ...style,
  sources: { ...style.sources, [LINE]: { type: 'geojson', data: lineData(points) } },
  layers: [
    ...style.layers,
    ...strokes.map((stroke, index) => ({
      id: `${LINE}${index}`,
      type: 'line' as const,
      source: LINE,
      ...strokeStyle(stroke),
    })),
  ],
});

/**
 * `mapRules` reads `--mark` as the background. The title shows on hovering, and role and label
 * tell a screen reader what the mark is.
 */
function createMark(className: string, color: string, title: string): HTMLElement {
  const element = document.createElement('div');
  element.className = className;
  element.style.setProperty('--mark', color);
  element.title = title;
  element.role = 'img';
  element.ariaLabel = title;
  return element;
}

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
  const place = useRef<HTMLDivElement>(null);
  const [open, setOpen] = useState<{ library: Library; map: LibraryMap } | null>(null);
  const [isStyled, setIsStyled] = useState(false);
  const style = useMapStyle<StyleSpecification>(styleAddress, colors.ground);

  // As an effect event it sees the latest style, line and region, yet a change of these doesn't
  // make the map anew. The `!` on both holds because the effect calls it only with a style and
  // after the div is mounted.
  const start = useEffectEvent(
    (library: Library) =>
      new library.Map({
        container: place.current!,
        style: withLine(style!, line),
        bounds: boundsOf(region),
        maxPitch: 0,
        attributionControl: { compact: false },
      }),
  );
  const tellReady = useEffectEvent(onReady);
  // Only whether there is a style decides about making the map. When the streets take the place of
  // the bare ground this stays true, so the map and where the person has moved it are kept.
  const hasStyle = style !== undefined;
  useEffect(() => {
    if (!hasStyle) return;
    let isLeft = false;
    let map: LibraryMap | undefined;
    loadLibrary()
      .then((library) => {
        // The component may have gone while the library was loading. Its cleanup has run by then,
        // so nobody would remove a map made now.
        if (isLeft) return;
        map = start(library);
        map.once('style.load', () => setIsStyled(true));
        // The event comes for every source and again when data changes, hence the check of the id.
        // `onReady` can therefore be called more than once.
        map.on('sourcedata', ({ sourceId, isSourceLoaded }) => {
          if (sourceId === LINE && isSourceLoaded) tellReady();
        });
        // Missing tiles leave a gap, nothing more.
        map.on('error', ({ error }) => console.warn('A part of the map is missing:', error.message));
        setOpen({ library, map });
      })
      .catch((error: unknown) => console.warn('The map can not be shown', error));
    // Covers both cases: `isLeft` stops a map that isn't made yet, `remove` ends one that is.
    // Emptying the states makes the other effects wait for the next map.
    return () => {
      isLeft = true;
      map?.remove();
      setOpen(null);
      setIsStyled(false);
    };
  }, [hasStyle]);

  // Waits for `isStyled`, because the library can't compare with a style that is still loading and
  // would build the new one from scratch.
  useEffect(() => {
    if (open && isStyled && style) open.map.setStyle(withLine(style, line));
  }, [open, isStyled, style, line]);

  // Doesn't wait for `isStyled`: this library can move its camera before the style is there.
  useEffect(() => {
    if (!open || !sight) return;
    open.map.fitBounds(boundsOf(sight.region), { padding: sight.margin, animate: false });
  }, [open, sight]);

  useEffect(() => {
    if (open && middle) open.map.easeTo({ center: lngLat(middle), duration: MOVE_MS });
  }, [open, middle]);

  // Nothing is compared between old and new marks: each new `marks` array takes all of them off
  // and puts new ones on. An array made afresh in every render would do so every time.
  useEffect(() => {
    if (!open) return;
    const { library, map } = open;
    const shown = marks.map(({ at, color, title, size }) => {
      const element = createMark('map-mark', color, title);
      element.style.setProperty('--size', `${size}px`);
      return new library.Marker({ element }).setLngLat(lngLat(at)).addTo(map);
    });
    return () => shown.forEach((mark) => mark.remove());
  }, [open, marks]);

  useEffect(() => {
    if (!open || !showsPosition) return;
    // It goes onto the map with the first fix, as a marker needs a place before it is added. An
    // error takes it off, and the next fix brings it back.
    const dot = new open.library.Marker({ element: createMark('map-position', colors.position, 'You are here') });
    const watch = navigator.geolocation?.watchPosition(
      ({ coords }) => dot.setLngLat([coords.longitude, coords.latitude]).addTo(open.map),
      () => dot.remove(),
      { enableHighAccuracy: true },
    );
    return () => {
      navigator.geolocation?.clearWatch(watch);
      dot.remove();
    };
  }, [open, showsPosition, colors.position]);

  return (
    <>
      <style href="map" precedence="default">
        {mapRules}
      </style>
      <div ref={place} style={{ ...filling, color: colors.text, '--ground': colors.ground } as CSSProperties} />
    </>
  );
} satisfies MapViewType;

const filling: CSSProperties = { position: 'absolute', inset: 0 };
