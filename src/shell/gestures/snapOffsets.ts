interface SnapMeasures {
  /** From one place to the next. */
  interval: number;
  alignment: 'start' | 'center' | 'end';
  /** What can be seen, and all there is. */
  visible: number;
  content: number;
}

/** The scroll offsets at which a scroller may come to rest, none if it has nothing to scroll. */
export function snapOffsets({ interval, alignment, visible, content }: SnapMeasures): number[] {
  const last = content - visible;
  if (interval <= 0 || visible <= 0 || last <= 0) return [];
  const room = visible - interval;
  const before = { start: 0, center: room / 2, end: room }[alignment];
  const offsets = [0];
  // The browser rounds what it measures, so that the last place may lie a fraction before the end.
  for (let offset = interval - before; offset < last - 1; offset += interval) if (offset > 0) offsets.push(offset);
  return [...offsets, last];
}

export function nearestIndex(offsets: readonly number[], aim: number): number {
  const distances = offsets.map((offset) => Math.abs(offset - aim));
  return distances.indexOf(Math.min(...distances));
}

/** Where a throw from one offset ends that would carry to `aim`. */
export function restingOffset(offsets: readonly number[], from: number, aim: number, oneAtATime: boolean): number {
  const start = nearestIndex(offsets, from);
  const index = nearestIndex(offsets, aim);
  return offsets[oneAtATime ? Math.max(start - 1, Math.min(index, start + 1)) : index] ?? aim;
}
