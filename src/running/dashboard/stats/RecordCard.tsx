/*
 * Draws a small card with a label, a value and, if given, a hint below. It formats nothing: the
 * caller passes finished texts.
 */
import { StyleSheet, View } from 'react-native';

import { space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { FittedText } from '@/shell/widgets/FittedText';

export interface RecordCardProps {
  label: string;
  value: string;
  hint?: string;
}

export const RecordCard = ({ label, value, hint }: RecordCardProps) => (
  <View style={styles.card}>
    <AppText type="over" color="muted" numberOfLines={1}>
      {label}
    </AppText>
    <FittedText type="figureS" minimumScale={0.72}>
      {value}
    </FittedText>
    {hint && (
      <AppText type="caption" color="muted">
        {hint}
      </AppText>
    )}
  </View>
);

/**
 * With flex: 1, cards side by side in a row share its width evenly, so a long value has to shrink
 * (down to 0.72 of its size) rather than widen its card.
 */
const styles = StyleSheet.create({
  card: { flex: 1, gap: 2, padding: space.m, ...surface.card },
});
