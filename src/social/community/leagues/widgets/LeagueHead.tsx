import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { SkeletonBlock } from '@/shell/widgets/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/SkeletonPulse';
import { Touchable } from '@/shell/widgets/Touchable';

import { fmtCountdown } from '../countdown';
import type { TimedBoard } from '../service';
import { tierInk, tierName } from '../tiers';
import { LevelProgress } from './LevelProgress';
import { TierLadder } from './TierLadder';

const MINUTE_MS = 60_000;

/** What holds for all three boards: the week, the viewer's level and their tier. */
export function LeagueHead({ board, onToday }: { board: TimedBoard; onToday(): void }) {
  return (
    <>
      <ResetNote resetsAt={board.resetsAt} />
      <Touchable role="button" onPress={onToday} style={styles.level}>
        <LevelProgress compact info={board.level} />
        <AppText type="small" color="soft">{`Today: ${board.today.xp} XP · tap for the math`}</AppText>
      </Touchable>
      <TierLadder tier={board.tier} />
    </>
  );
}

function ResetNote({ resetsAt }: { resetsAt: number }) {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), MINUTE_MS);
    return () => clearInterval(timer);
  }, []);
  const left = fmtCountdown(Math.max(0, (resetsAt - now) / 1000));
  return (
    <AppText type="small" color="muted">
      {`Resets in ${left} · capped daily XP — rest days don't cost you`}
    </AppText>
  );
}

export interface TierHeadingProps {
  board: TimedBoard;
  /** On the other boards it has no meaning. */
  showsSeat: boolean;
}

export function TierHeading({ board: { tier, me }, showsSeat }: TierHeadingProps) {
  const zone = me && me.zone !== 'safe' ? ` — ${me.zone} zone` : '';
  return (
    <View>
      <AppText type="title" color={tierInk(tier)} role="heading" aria-level={2}>
        {`${tierName(tier)} League`}
      </AppText>
      {/* It keeps its line on every board, so that the choice below stays where the finger is. */}
      <AppText type="small" color="soft">
        {showsSeat && me ? `You're #${me.rank}${zone}` : ' '}
      </AppText>
    </View>
  );
}

/** As high as what comes in its place, so that nothing jumps. */
export const LeagueHeadSkeleton = () => (
  <SkeletonPulse style={styles.skeleton}>
    <SkeletonBlock width="85%" height={14} />
    <SkeletonBlock width="100%" height={58} radius={radius.inner} />
    <SkeletonBlock width="100%" height={44} radius={radius.pill} />
    <SkeletonBlock width="50%" height={50} />
  </SkeletonPulse>
);

const styles = StyleSheet.create({
  level: { gap: space.s },
  skeleton: { gap: space.l },
});
