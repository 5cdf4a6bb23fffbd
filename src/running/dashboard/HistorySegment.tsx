import type { HistorySegmentProps } from './SegmentProps';

export function HistorySegment(_: HistorySegmentProps) {
  return null;
}
