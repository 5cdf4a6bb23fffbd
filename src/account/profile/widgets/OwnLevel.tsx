import { useCallback, useState } from 'react';

import type { LevelInfo } from '@/social/community/leagues/records';
import { fetchMyLevel } from '@/social/community/leagues/service';
import { LevelProgress } from '@/social/community/leagues/widgets/LevelProgress';
import { space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

/** The last answer stays. Nothing where there is none to be had. */
export function OwnLevel() {
  const [info, setInfo] = useState<LevelInfo | null | undefined>(undefined);
  const load = useCallback(() => void fetchMyLevel().then(setInfo, () => setInfo((known) => known ?? null)), []);
  useLoadWhenShown(load);
  if (info === undefined) return <Expected />;
  return info && <LevelProgress compact info={info} />;
}

/** As high as the level, so that nothing below moves under a finger. */
const Expected = () => (
  <SkeletonPulse style={{ gap: space.s }}>
    <SkeletonBlock width={44} height={22} />
    <SkeletonBlock width="100%" height={6} />
  </SkeletonPulse>
);
