import { StyleSheet, View } from 'react-native';

import { AppText } from '@/shell/widgets/AppText';
import { FittedText } from '@/shell/widgets/FittedText';

export interface RunFigureProps {
  label: string;
  value: string;
  /** For the time, which may be one of hours. */
  isWide?: boolean;
}

/** One of the figures that stand in a row below the distance. */
export const RunFigure = ({ label, value, isWide }: RunFigureProps) => (
  <View style={isWide ? styles.wide : styles.figure}>
    <FittedText type="figureL" color={value === '—' ? 'muted' : 'text'} minimumScale={0.72}>
      {value}
    </FittedText>
    <AppText type="over" color="muted">
      {label}
    </AppText>
  </View>
);

const styles = StyleSheet.create({
  figure: { flex: 3 },
  wide: { flex: 4 },
});
