import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

export interface PanelFigureProps {
  /** None is drawn as a dash. */
  value: string | number | null;
  unit: string;
  /** At the end of the line. */
  children?: ReactNode;
}

/** The one large thing that a panel says. */
export const PanelFigure = ({ value, unit, children }: PanelFigureProps) => (
  <View style={styles.row}>
    <AppText type="figureL" color={value === null ? 'muted' : 'text'} style={styles.figure}>
      {value ?? '—'}
      <AppText color="soft">{` ${unit}`}</AppText>
    </AppText>
    {children}
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  figure: { flex: 1 },
});
