/*
 * Holds the place of the security screen's cards with pulsing blocks while it loads.
 */
import { radius } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

/** The recovery card, and two devices. */
const HEIGHTS = [230, 96, 96];

/**
 * The list is fixed, so the index can serve as key.
 */
export const SecuritySkeleton = () =>
  HEIGHTS.map((height, index) => (
    <SkeletonPulse key={index} index={index}>
      <SkeletonBlock width="100%" height={height} radius={radius.card} />
    </SkeletonPulse>
  ));
