import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import type { Ink } from '@/shell/widgets/look/ink';

export interface StatProps {
  /** "—" for one that nobody knows. */
  value: string;
  unit?: string;
  label: string;
  color?: Ink;
}

interface StatRowProps {
  stats: readonly StatProps[];
  /** For figures that only remind of something. */
  isSmall?: boolean;
}

/** Two to four figures that share a row: in columns, or by what they need when there are four. */
export const StatRow = ({ stats, isSmall }: StatRowProps) => (
  <View style={styles.row}>
    {stats.map(({ value, unit, label, color = 'text' }) => (
      <View key={label} style={stats.length > 3 ? styles.narrow : styles.stat}>
        <AppText type={isSmall ? 'figureS' : 'figureM'} color={value === '—' ? 'muted' : color} numberOfLines={1}>
          {value}
          {unit && (
            <AppText type="caption" color="muted">
              {` ${unit}`}
            </AppText>
          )}
        </AppText>
        <AppText type="caption" color="muted">
          {label}
        </AppText>
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.s },
  stat: { flex: 1 },
  narrow: { flexGrow: 1, flexShrink: 1 },
});
