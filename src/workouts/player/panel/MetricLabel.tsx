import { StyleSheet } from 'react-native';

import { AppText } from '@/shell/widgets/AppText';

import { WORKOUT_PLAYER_CONTROLS_TOKENS as tokens } from './tokens';

const { colors, dimensions, typography } = tokens;

/** How far its texts grow with the phone's own text size, so that a cell shows them whole. */
export const METRIC_GROWTH = 1.3;

/** The control's accessible name says it too. */
export const MetricLabel = ({ children }: { children: string }) => (
  <AppText aria-hidden type="over" numberOfLines={1} maxFontSizeMultiplier={METRIC_GROWTH} style={styles.label}>
    {children}
  </AppText>
);

const styles = StyleSheet.create({
  label: { color: colors.label, fontSize: typography.labelSize, lineHeight: 12, marginBottom: 2 },
});

/** What the typed and the pressed cells have in common. */
export const metricStyles = StyleSheet.create({
  // Two of them fill a row.
  place: { flexGrow: 1, flexShrink: 1, flexBasis: '40%', minWidth: 0, minHeight: 56 },
  cell: {
    flex: 1,
    width: '100%',
    minWidth: 0,
    justifyContent: 'center',
    paddingHorizontal: dimensions.fieldHorizontalPadding,
    borderWidth: 1,
    borderColor: colors.fieldBorder,
    borderRadius: dimensions.fieldRadius,
    backgroundColor: colors.fieldBackground,
  },
});
