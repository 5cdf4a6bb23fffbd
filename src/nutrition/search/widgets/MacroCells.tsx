/*
 * Draws four cells of equal width in a row, each with a figure above its caption. Calories come
 * first and alone take the accent colour. Figures are drawn exactly as they come in, so any
 * rounding has to happen before they get here.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { FittedText } from '@/shell/widgets/FittedText';

import type { Macros } from '../../records';

interface MacroCellProps {
  value: number;
  label: string;
  isFirst?: boolean;
}

const MacroCell = ({ value, label, isFirst }: MacroCellProps) => (
  <View style={styles.cell}>
    <FittedText type="figureM" color={isFirst ? 'accent' : 'text'} minimumScale={0.72}>
      {value}
    </FittedText>
    <AppText type="caption" color="muted">
      {label}
    </AppText>
  </View>
);

/** What an amount comes to. */
export const MacroCells = ({ calories, protein_g, carbs_g, fat_g }: Macros) => (
  <View style={styles.cells}>
    <MacroCell value={calories} label="kcal" isFirst />
    <MacroCell value={protein_g} label="protein" />
    <MacroCell value={carbs_g} label="carbs" />
    <MacroCell value={fat_g} label="fat" />
  </View>
);

/**
 * `flex: 1` splits the row evenly, so a long figure can't widen its own cell at its neighbours'
 * cost.
 */
const styles = StyleSheet.create({
  cells: { flexDirection: 'row', gap: space.s },
  cell: { flex: 1, gap: 2 },
});
