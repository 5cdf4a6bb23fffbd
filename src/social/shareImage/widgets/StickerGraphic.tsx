/*
 * Draws a run as a bare vector graphic: its route, its splits as bars, or its elevation as a line
 * over a tinted area. StickerGraphic picks the drawing by `kind` and hands it the run, the box and
 * the colors; a helper then turns the run's data into coordinates for that box. Where the route or
 * elevation helper finds nothing to draw, the Svg stays empty but keeps its size.
 */
import { Circle, Polyline, Rect, Svg } from '@/shell/chart/vector';
import { stickerColor } from '@/shell/theme';

import { projectElevation } from '@/running/elevationProfile';
import { projectRoute } from '../projectRoute';
import type { SharedRun } from '../records';
import { splitBars } from '../splitBars';
import type { Graphic, LineWeight } from '../sticker';
import { LitLine } from './LitLine';

export interface StickerGraphicProps {
  kind: Graphic;
  run: SharedRun;
  width: number;
  height: number;
  accent: string;
  halo: string;
  weight?: LineWeight;
}

/**
 * Goes to the helpers as part of the box. An end dot of the route reaches 7.25 beyond its point:
 * its radius of 6 and half its stroke of 2.5.
 */
const PADDING = 20;

/** The way, the kilometres or the climbs of a run, without a ground. */
export function StickerGraphic({ kind, run, width, height, weight = 'standard', ...colors }: StickerGraphicProps) {
  // The capital letter matters: JSX would take a lowercase name for a built-in element.
  const Drawing = drawings[kind];
  return (
    <Svg width={width} height={height}>
      <Drawing run={run} box={{ width, height, padding: PADDING }} weight={weight} {...colors} />
    </Svg>
  );
}

interface DrawingProps extends Pick<StickerGraphicProps, 'run' | 'accent' | 'halo'> {
  box: { width: number; height: number; padding: number };
  weight: LineWeight;
}

/**
 * Later shapes cover earlier ones, so the dots lie on the line, and the finish covers the start
 * where a run ends where it began. The fills serve as keys and must differ.
 */
function RouteGraphic({ run, box, ...line }: DrawingProps) {
  const way = projectRoute(run.route, box);
  if (!way) return null;
  const dots = [
    { at: way.start, fill: stickerColor.start },
    { at: way.end, fill: stickerColor.finish },
  ];
  return (
    <>
      <LitLine points={way.points} {...line} />
      {dots.map(({ at: [cx, cy], fill }) => (
        <Circle key={fill} cx={cx} cy={cy} r={6} fill={fill} stroke={line.halo} strokeWidth={2.5} />
      ))}
    </>
  );
}

const BAR_HALO = 1.5;

/**
 * Each bar comes right after its halo, so that it lies on top. A bar at x 10 with width 8 gets a
 * halo at 8.5 with width 11.
 */
function SplitsGraphic({ run, box, accent, halo }: DrawingProps) {
  return splitBars(run.splits, box).flatMap(({ x, y, width, height }, index) => [
    <Rect
      key={`halo ${index}`}
      x={x - BAR_HALO}
      y={y - BAR_HALO}
      width={width + 2 * BAR_HALO}
      height={height + 2 * BAR_HALO}
      rx={3.5}
      fill={halo}
    />,
    <Rect key={index} x={x} y={y} width={width} height={height} rx={2.5} fill={accent} />,
  ]);
}

function ElevationGraphic({ run, box, ...line }: DrawingProps) {
  const profile = projectElevation(run.elevationProfile, box);
  if (!profile) return null;
  return (
    <>
      <Polyline points={profile.area} fill={line.accent} fillOpacity={0.18} />
      <LitLine points={profile.line} {...line} />
    </>
  );
}

const drawings = { route: RouteGraphic, splits: SplitsGraphic, elevation: ElevationGraphic };
