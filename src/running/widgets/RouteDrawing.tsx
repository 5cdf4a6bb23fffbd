/*
 * Draws a route as plain vector lines and circles, without a map. Points are projected as web maps
 * do it, then scaled and centred so that the given region fits into the measured view with its
 * margin. Nothing is drawn until the layout has told the size.
 */
import { StyleSheet, View } from 'react-native';

import type { MapLine, MapMark, MapPoint, MapViewProps } from '@/native/map/types';
import { Circle, Polyline, Svg } from '@/shell/chart/vector';
import { useKnownSize } from '@/shell/useKnownSize';
import { mapColor } from '@/shell/theme';

export interface RouteDrawingProps {
  line: MapLine;
  /**
   * Their titles serve as keys, so two marks of one drawing need different ones.
   */
  marks: readonly MapMark[];
  sight: NonNullable<MapViewProps['sight']>;
}

/** Around each mark. */
const EDGE = 3;

/** On a square world of 1, as maps draw it. */
const project = ([latitude, longitude]: MapPoint) => ({
  x: (longitude + 180) / 360,
  y: (1 - Math.asinh(Math.tan((latitude * Math.PI) / 180)) / Math.PI) / 2,
});

/** The way exactly where the map will draw it: for the moment until then, and where no map can be shown. */
export function RouteDrawing({ line, marks, sight: { region, margin } }: RouteDrawingProps) {
  const [{ width, height }, measure] = useKnownSize();
  // In the projection y grows southwards, so north-west is the top left corner and both
  // differences below are positive.
  const [start, end] = [project([region.north, region.west]), project([region.south, region.east])];
  // The smaller scale lets both directions fit. In a view of 300 by 220 with a margin of 20, a
  // region 0.001 wide and 0.0005 high allows 260000 across and 360000 down, so 260000 counts. The
  // inner limits keep a view smaller than its margins from turning the drawing over, and a region
  // without extent from dividing by zero.
  const scale = Math.min(
    Math.max(width - 2 * margin, 0) / Math.max(end.x - start.x, 1e-7),
    Math.max(height - 2 * margin, 0) / Math.max(end.y - start.y, 1e-7),
  );
  // The middle of the region lands in the middle of the view; the direction with room to spare
  // gets it evenly on both sides.
  const place = (point: MapPoint) => {
    const { x, y } = project(point);
    return {
      x: width / 2 + (x - (start.x + end.x) / 2) * scale,
      y: height / 2 + (y - (start.y + end.y) / 2) * scale,
    };
  };
  const points = line.points.map(place).map(({ x, y }) => `${x.toFixed(1)},${y.toFixed(1)}`);
  // The strokes share the same points and lie over each other in their order, with the marks on
  // top. A circle's outline runs half inside and half outside its radius: a size of 15 gives a
  // radius of 6, and 1.5 of outline makes it 7.5, half of 15.
  return (
    <View aria-hidden onLayout={measure} style={StyleSheet.absoluteFill}>
      {width > 0 && (
        <Svg width={width} height={height}>
          {line.strokes.map(({ color, width: strokeWidth, opacity }, index) => (
            <Polyline
              key={index}
              points={points.join(' ')}
              fill="none"
              stroke={color}
              strokeWidth={strokeWidth}
              strokeOpacity={opacity}
              strokeLinecap="round"
              strokeLinejoin="round"
            />
          ))}
          {marks.map(({ at, color, title, size }) => (
            <Circle
              key={title}
              cx={place(at).x}
              cy={place(at).y}
              r={(size - EDGE) / 2}
              fill={color}
              stroke={mapColor.ground}
              strokeWidth={EDGE}
            />
          ))}
        </Svg>
      )}
    </View>
  );
}
