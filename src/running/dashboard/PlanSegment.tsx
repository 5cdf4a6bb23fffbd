import type { SegmentProps } from './SegmentProps';

export function PlanSegment(_: SegmentProps) {
  return null;
}
