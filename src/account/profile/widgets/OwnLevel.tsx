import { useCallback, useState } from 'react';

import type { LevelInfo } from '@/social/community/leagues/records';
import { fetchMyLevel } from '@/social/community/leagues/service';
import { LevelProgress } from '@/social/community/leagues/widgets/LevelProgress';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

/** Nothing until it is known; then the last answer stays. */
export function OwnLevel() {
  const [info, setInfo] = useState<LevelInfo | null>(null);
  const load = useCallback(() => void fetchMyLevel().then(setInfo, () => {}), []);
  useLoadWhenShown(load);
  return info && <LevelProgress compact info={info} />;
}
