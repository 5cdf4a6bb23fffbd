/*
 * Shows the splits of a run behind a toggle, as one row each with number, bar and pace. Splits
 * keeps the open state and mounts SplitRows only while open, so the bars are worked out on demand.
 * SplitRows needs nothing but the numbers and an accent, and can be used without the toggle.
 */
import { StyleSheet, View } from 'react-native';

import { formatPaceCompact } from '@/running/format';
import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { inkValue, type Ink } from '@/shell/widgets/look/ink';
import { Touchable } from '@/shell/widgets/Touchable';

import type { ActivityPostCard } from '../records';
import { SplitRowIn } from './motion/SplitRowIn';
import { accentOf } from './texts';
import { usePostState } from './usePostState';

/** The kilometres of a run, closed at first. */
export function Splits({ post }: { post: ActivityPostCard }) {
  // Bound to the post's id, so the section is closed again when the row goes to another post.
  const [isOpen, setIsOpen] = usePostState(post.id, false);
  return (
    <View>
      <Touchable
        role="button"
        aria-label="Splits"
        aria-expanded={isOpen}
        onPress={() => setIsOpen(!isOpen)}
        style={styles.toggle}
      >
        <AppText type="over" color="soft">
          SPLITS
        </AppText>
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={size.iconMedium} color="muted" />
      </Touchable>
      {isOpen && <SplitRows splits={post.splits} accent={accentOf(post)} />}
    </View>
  );
}

/**
 * In per cent of the track. It keeps a bar visible for a kilometre that took many times as long as
 * the fastest.
 */
const LEAST_PART = 18;

/** Each kilometre beside the fastest one. */
export function SplitRows({ splits, accent }: { splits: readonly number[]; accent: Ink }) {
  // For an empty list this is Infinity, which does no harm because no row is drawn then.
  const fastest = Math.min(...splits);
  return (
    <View style={styles.rows}>
      {splits.map((split, index) => {
        // Splits that tie for the fastest are all marked. The others get the accent with an alpha
        // of 55 in hex, which is a third.
        const isFastest = split === fastest;
        // A smaller split is a faster one, so the fastest fills the track and slower ones get
        // shorter bars. With 300 and 330 the widths are 100 and about 90.9 per cent; a split of
        // 2000 would give 15 and is raised to 18.
        const part = Math.max(LEAST_PART, (fastest / split) * 100);
        return (
          <SplitRowIn key={index} index={index}>
            <View style={styles.row}>
              <AppText type="small" color="muted" style={styles.km}>
                {index + 1}
              </AppText>
              <View style={styles.track}>
                <View
                  style={[
                    styles.bar,
                    { width: `${part}%`, backgroundColor: `${inkValue(accent)}${isFastest ? '' : '55'}` },
                  ]}
                />
              </View>
              <AppText type="figureS" color={isFastest ? accent : 'soft'} align="right" style={styles.pace}>
                {formatPaceCompact(split)}
              </AppText>
            </View>
          </SplitRowIn>
        );
      })}
    </View>
  );
}

/**
 * The least widths of number and pace keep the tracks of all rows equally long and aligned, as
 * long as the texts fit into them: 9 and 10 take the same room.
 */
const styles = StyleSheet.create({
  toggle: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: size.touch },
  rows: { paddingBottom: space.s },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 32 },
  km: { minWidth: 20 },
  track: { flex: 1, height: 8, borderRadius: radius.pill, backgroundColor: color.control },
  bar: { height: 8, borderRadius: radius.pill },
  pace: { minWidth: 60 },
});
