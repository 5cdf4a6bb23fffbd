/*
 * Lists what earned XP today, then the day's total. The rows show the points of each entry as they
 * came, while the total is the `xp` of the answer, so the two can differ on a capped day. The
 * sheet only reads its props and works out for itself whether the cap was passed.
 */
import { StyleSheet, View } from 'react-native';

import { color, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import type { XpToday } from '../records';

/**
 * The `undefined` in the type forces a fallback at the lookup: a source without an entry shows its
 * raw name and a lightning bolt.
 */
const sources: { [source: string]: { label: string; icon: IconName } | undefined } = {
  run: { label: 'Run / walk', icon: 'run' },
  workout: { label: 'Workout', icon: 'dumbbell' },
  coached: { label: 'Coached session', icon: 'whistle-outline' },
  readiness: { label: 'Green readiness day', icon: 'heart-pulse' },
};

/** How today's points came about. */
export function XPTodaySheet({ today, onClose }: { today: XpToday; onClose(): void }) {
  const { xp, cap, consistencyBonus, entries } = today;
  // The sum starts from the bonus and includes flagged entries. Reaching the cap isn't enough:
  // with a cap of 120, a bonus of 20 and an entry of 100 read "Total today", an entry of 101 "Day
  // capped at 120".
  const isCapped = entries.reduce((sum, entry) => sum + entry.xp, consistencyBonus) > cap;
  // Rows are keyed by index, because one source can occur twice in a day. The empty note looks
  // only at the entries, so it can stand above a bonus row.
  return (
    <Sheet title="Today's XP" onClose={onClose} footer={<Button label="Done" size="large" stretch onPress={onClose} />}>
      {entries.length === 0 && (
        <AppText color="soft" style={styles.note}>
          Nothing yet today — any activity starts the count.
        </AppText>
      )}
      {consistencyBonus > 0 && <Row icon="calendar-check" label="Showed up today" xp={consistencyBonus} />}
      {entries.map((entry, index) => (
        <Row key={index} {...(sources[entry.source] ?? { label: entry.source, icon: 'lightning-bolt' })} {...entry} />
      ))}
      <View style={[styles.row, styles.total]}>
        <AppText type="bodyStrong" style={styles.label}>
          {isCapped ? `Day capped at ${cap}` : 'Total today'}
        </AppText>
        <AppText type="figureS" color="accent">{`${xp} XP`}</AppText>
      </View>
      {isCapped && (
        <AppText type="small" color="muted" style={styles.note}>
          The cap is the point: the league rewards consistency, not marathon days — tomorrow counts fresh.
        </AppText>
      )}
    </Sheet>
  );
}

/**
 * An entry is spread into it and supplies `xp` and `flagged`. The bonus row passes no flag and so
 * keeps the ordinary colours.
 */
function Row({ icon, label, xp, flagged }: { icon: IconName; label: string; xp: number; flagged?: boolean }) {
  return (
    <View style={styles.row}>
      <Icon name={icon} size={size.iconMedium} color={flagged ? 'bad' : 'accent'} />
      <AppText style={styles.label}>
        {label}
        {flagged && (
          <AppText type="caption" color="bad">
            {"  didn't pass the plausibility check"}
          </AppText>
        )}
      </AppText>
      <AppText type="figureS" color={flagged ? 'bad' : 'text'}>{`+${xp}`}</AppText>
    </View>
  );
}

/**
 * The label takes the free width, which lines the points up at the right edge.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 48 },
  total: { borderTopWidth: 1, borderTopColor: color.divider },
  label: { flex: 1 },
  note: { paddingVertical: space.s },
});
