/*
 * Puts the reset countdown, the level with today's XP and the tier ladder above the boards. All of
 * it comes from one board; the only state is a clock that moves the countdown on.
 */
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import { fmtCountdown } from '../countdown';
import type { LeagueBoard } from '../records';
import { LevelProgress } from './LevelProgress';
import { TierLadder } from './TierLadder';

/**
 * How often the countdown is drawn anew.
 */
const MINUTE_MS = 60_000;

/** What holds for all three boards: the week, the viewer's level and their tier. */
export function LeagueHead({ board, onToday }: { board: LeagueBoard; onToday(): void }) {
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

function ResetNote({ resetsAt }: Pick<LeagueBoard, 'resetsAt'>) {
  // `Date.now` is passed uncalled, so React calls it once for the first render.
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), MINUTE_MS);
    // Without this the timer would go on after the note has gone.
    return () => clearInterval(timer);
  }, []);
  // A reset 90,000 ms ahead is passed on as 90 seconds, and one in the past as 0. With no reset
  // time the prefix is empty and the sentence starts with a capital C.
  const reset = resetsAt === null ? '' : `Resets in ${fmtCountdown(Math.max(0, (resetsAt - now) / 1000))} · `;
  return (
    <AppText type="small" color="muted">
      {`${reset}${reset ? 'c' : 'C'}apped daily XP — rest days don't cost you`}
    </AppText>
  );
}

const styles = StyleSheet.create({
  level: { gap: space.s },
});
