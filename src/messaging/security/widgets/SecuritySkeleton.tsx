import { radius } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/SkeletonPulse';

/** The recovery card, and two devices. */
const HEIGHTS = [230, 96, 96];

export const SecuritySkeleton = () =>
  HEIGHTS.map((height, index) => (
    <SkeletonPulse key={index} index={index}>
      <SkeletonBlock width="100%" height={height} radius={radius.card} />
    </SkeletonPulse>
  ));
