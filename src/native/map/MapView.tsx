import { Camera, GeoJSONSource, Layer, Map, Marker, UserLocation } from '@maplibre/maplibre-react-native';
import type { CameraRef, MapProps } from '@maplibre/maplibre-react-native';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { lineData, lngLat, strokeStyle } from './lineData';
import type { MapRegion, MapView as MapViewType, MapViewProps } from './types';
import { useMapStyle } from './useMapStyle';

const MOVE_MS = 500;

const boundsOf = ({ west, south, east, north }: MapRegion): [number, number, number, number] => [
  west,
  south,
  east,
  north,
];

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
  const style = useMapStyle<Exclude<MapProps['mapStyle'], string>>(styleAddress, colors.ground);
  useEffect(() => {
    if (!isReady || !sight) return;
    const { region: whole, margin } = sight;
    camera.current?.fitBounds(boundsOf(whole), {
      padding: { top: margin, right: margin, bottom: margin, left: margin },
      duration: 0,
    });
  }, [isReady, sight]);
  useEffect(() => {
    if (isReady && middle) camera.current?.easeTo({ center: lngLat(middle), duration: MOVE_MS });
  }, [isReady, middle]);

  if (!style) return null;
  return (
    <Map
      style={StyleSheet.absoluteFill}
      mapStyle={style}
      // The other kind of view has no round corners.
      androidView="texture"
      touchPitch={false}
      compass={false}
      logo={false}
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
      {marks.map(({ at, color, title }) => (
        <Marker key={title} lngLat={lngLat(at)}>
          <View
            accessible
            aria-label={title}
            style={[styles.mark, { borderColor: colors.ground, backgroundColor: color }]}
          />
        </Marker>
      ))}
      {showsPosition && <UserLocation />}
    </Map>
  );
} satisfies MapViewType;

const styles = StyleSheet.create({ mark: { width: 16, height: 16, borderWidth: 3, borderRadius: 8 } });
