import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import type { ReactNode } from 'react';

import { space } from '../theme';
import { Chip as Pill } from '../widgets/Chip';
import type { IconName } from '../widgets/Icon';

export interface ChipProps {
  label: string;
  icon?: IconName;
  selected: boolean;
  onPress(): void;
}

export function Chip({ selected, ...chip }: ChipProps) {
  return <Pill {...chip} chosen={selected} />;
}

export function ChipRow({ style, children }: { style?: StyleProp<ViewStyle>; children?: ReactNode }) {
  return <View style={[styles.row, style]}>{children}</View>;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
});
