/*
 * Shows a level chip, the XP gathered within the level and a bar for the same ratio. It is a pure
 * function of its props.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { LevelChip } from '@/shell/widgets/signs/LevelChip';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';

import type { LevelInfo } from '../records';

export interface LevelProgressProps {
  info: LevelInfo;
  /**
   * Only narrows the gap between the figures and the bar.
   */
  compact?: boolean;
}

/** How far somebody is on the way to their next level. */
export function LevelProgress({ info, compact }: LevelProgressProps) {
  const { level, levelXp, levelXpNeeded } = info;
  // The share is rounded to whole hundredths: 100 of 300 XP gives 33.33, then 33, then 0.33. Where
  // no XP is needed the bar stays at 0, as dividing by zero would give NaN or Infinity.
  const part = levelXpNeeded > 0 ? Math.round((levelXp / levelXpNeeded) * 100) / 100 : 0;
  return (
    <View style={{ gap: compact ? space.s : space.m }}>
      <View style={styles.row}>
        <LevelChip level={level} size="medium" />
        <AppText type="small" color="soft" align="right" style={styles.xp}>
          <AppText type="small" style={styles.gathered}>
            {levelXp}
          </AppText>
          {` / ${levelXpNeeded} XP`}
          <AppText type="small" color="muted">{`  to LV ${level + 1}`}</AppText>
        </AppText>
      </View>
      <ProgressBar value={part} label={`Level ${level}`} height={6} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: space.m },
  xp: { flexShrink: 1 },
  gathered: { fontWeight: '700' },
});
