import { radius, space } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

/** As high as what comes in its place, so that nothing jumps. */
export const LeagueHeadSkeleton = () => (
  <SkeletonPulse style={{ gap: space.l }}>
    <SkeletonBlock width="85%" height={14} />
    <SkeletonBlock width="100%" height={58} radius={radius.inner} />
    <SkeletonBlock width="100%" height={44} radius={radius.pill} />
    <SkeletonBlock width="50%" height={50} />
  </SkeletonPulse>
);
