import type { SegmentProps } from './SegmentProps';

export function TodaySegment(_: SegmentProps) {
  return null;
}
