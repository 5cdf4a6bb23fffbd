import type { SegmentProps } from './SegmentProps';

export function StatsSegment(_: SegmentProps) {
  return null;
}
