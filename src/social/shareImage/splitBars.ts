/*
 * Turns seconds per kilometre into bars that stand on the bottom padding of a box and share its
 * inner width. Heights follow speed, so a smaller number gives a taller bar.
 */
import type { DrawingBox } from '@/running/elevationProfile';

export interface Bar {
  x: number;
  y: number;
  width: number;
  height: number;
}

const MOST_WITH_AIR = 16;

/** One bar a kilometre: the quickest fills the box, the slowest about a third of it. */
export function splitBars(splits: readonly number[], { width, height, padding }: DrawingBox): Bar[] {
  // A split of 0 counts as speed 0, which makes it the slowest instead of dividing by zero.
  const speeds = splits.map((seconds) => (seconds > 0 ? 1 / seconds : 0));
  const slowest = Math.min(...speeds);
  const range = Math.max(...speeds) - slowest;
  const gap = splits.length > MOST_WITH_AIR ? 2 : 4;
  const room = height - 2 * padding;
  const barWidth = (width - 2 * padding - gap * (splits.length - 1)) / splits.length;
  return speeds.map((speed, index) => {
    // With 100 of room, 300, 400 and 600 seconds give 100, 67.5 and 35. Equal splits leave no
    // range to divide by and all stand at 80.
    const barHeight = room * (range > 0 ? 0.35 + (0.65 * (speed - slowest)) / range : 0.8);
    return {
      x: padding + index * (barWidth + gap),
      y: height - padding - barHeight,
      width: barWidth,
      height: barHeight,
    };
  });
}
