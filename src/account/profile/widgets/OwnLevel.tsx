import { useCallback, useState } from 'react';
import { View } from 'react-native';

import { useProfileStore } from '@/core/profile/store';
import type { LevelInfo } from '@/social/community/leagues/records';
import { fetchMyLevel } from '@/social/community/leagues/service';
import { LevelProgress } from '@/social/community/leagues/widgets/LevelProgress';
import { space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';
import { LevelChip } from '@/shell/widgets/signs/LevelChip';

/** The last answer stays. Where there is none to be had, the profile still knows the level. */
export function OwnLevel() {
  const level = useProfileStore((profile) => profile.level);
  const [info, setInfo] = useState<LevelInfo | null | undefined>(undefined);
  const load = useCallback(() => void fetchMyLevel().then(setInfo, () => setInfo((known) => known ?? null)), []);
  useLoadWhenShown(load);
  if (info === undefined) return <Expected />;
  if (info) return <LevelProgress compact info={info} />;
  return (
    <View style={{ flexDirection: 'row' }}>
      <LevelChip level={level} size="medium" />
    </View>
  );
}

/** As high as the level, so that nothing below moves under a finger. */
const Expected = () => (
  <SkeletonPulse style={{ gap: space.s }}>
    <SkeletonBlock width={44} height={22} />
    <SkeletonBlock width="100%" height={6} />
  </SkeletonPulse>
);
