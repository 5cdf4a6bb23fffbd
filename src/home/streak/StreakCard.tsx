/*
 * Lays out one streak, counted in days or weeks: a badge, the count with a line of encouragement,
 * the best streak so far, and a button to repair a missed day. It holds no state; the caller says
 * whether a repair is running and carries it out.
 */
import { StyleSheet, View } from 'react-native';

import { hapticImpact } from '@/shell/haptics';
import { color, disabledOpacity, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import { blurb, type StreakUnit } from './blurb';

export interface StreakCardProps {
  /**
   * Counted in the unit below, as is longest.
   */
  count: number;
  unit: StreakUnit;
  longest: number;
  /** The missed day that a freeze would repair. */
  repairDate: string | null;
  /**
   * At 0 the button is hidden, even when there is a day to repair.
   */
  freezesRemaining: number;
  /**
   * Disables and dims the button, so that it takes no second tap while a repair runs.
   */
  isRepairing: boolean;
  onRepair(): void;
}

/** How long somebody has kept going, and a way to mend the one day that they missed. */
export function StreakCard({ count, unit, longest, repairDate, freezesRemaining, ...repair }: StreakCardProps) {
  // The plural hangs on the count: 1 gives "1 day streak", 5 gives "5 days streak". The best
  // streak is shown only when it beats the current one, so a count of 5 with a longest of 12 adds
  // "Best: 12 days", while 12 and 12 adds nothing. What is left in repair is exactly the flag and
  // the callback that the button takes.
  return (
    <View style={styles.row}>
      <View style={styles.badge}>
        <Icon name="fire" color="warn" />
      </View>
      <View style={styles.texts}>
        <AppText type="figureM">
          {count}
          <AppText type="bodyStrong">{` ${unit}${count === 1 ? '' : 's'} streak`}</AppText>
        </AppText>
        <AppText type="small" color="soft">
          {blurb(count, unit)}
        </AppText>
        {longest > count && <AppText type="caption" color="muted">{`Best: ${longest} ${unit}s`}</AppText>}
      </View>
      {!!repairDate && freezesRemaining > 0 && <RepairButton left={freezesRemaining} {...repair} />}
    </View>
  );
}

function RepairButton({ left, isRepairing, onRepair }: { left: number; isRepairing: boolean; onRepair(): void }) {
  return (
    <Touchable
      role="button"
      aria-label="Repair streak"
      aria-busy={isRepairing}
      disabled={isRepairing}
      onPress={() => {
        // The haptic comes before the callback, so the tap is felt at once and not only when the
        // server has answered.
        hapticImpact();
        onRepair();
      }}
      style={[styles.repair, isRepairing && styles.busy]}
    >
      <View style={styles.word}>
        <Icon name="shield-refresh" size={size.iconSmall} color="accent" />
        <AppText type="actionMedium" color="accent">
          Repair
        </AppText>
      </View>
      <AppText type="caption" color="accentDim">{`${left} left`}</AppText>
    </Touchable>
  );
}

/**
 * The texts take all the width between badge and button, so a long line wraps there and does not
 * push the button out.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, paddingVertical: space.s },
  badge: {
    width: size.touch,
    height: size.touch,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.warnGround,
  },
  texts: { flex: 1 },
  repair: {
    alignItems: 'center',
    minHeight: size.touch,
    paddingVertical: space.xs,
    paddingHorizontal: space.l,
    borderRadius: radius.pill,
    backgroundColor: color.accentGround,
  },
  busy: { opacity: disabledOpacity },
  word: { flexDirection: 'row', alignItems: 'center', gap: 6 },
});
