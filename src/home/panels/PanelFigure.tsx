import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import type { Ink } from '@/shell/widgets/look/ink';

export interface PanelFigureProps {
  /** None is drawn as a dash. */
  value: string | number | null;
  unit: string;
  /** At the end of the line. */
  children?: ReactNode;
  /** Right below it. */
  note?: string | null;
  noteColor?: Ink;
}

/** The one large thing that a panel says. */
export const PanelFigure = ({ value, unit, children, note, noteColor = 'soft' }: PanelFigureProps) => (
  <View>
    <View style={styles.row}>
      <AppText type="figureL" color={value === null ? 'muted' : 'text'} style={styles.figure}>
        {value ?? '—'}
        <AppText color="soft">{` ${unit}`}</AppText>
      </AppText>
      {children}
    </View>
    {!!note && (
      <AppText type="small" color={noteColor}>
        {note}
      </AppText>
    )}
  </View>
);

const styles = StyleSheet.create({
  // What doesn't fit beside the figure goes below it: a unit on a line of its own would be torn off its number.
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space.m },
  figure: { flexGrow: 1, flexShrink: 1 },
});
