import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { size, space } from '../../theme';
import { AppText } from '../AppText';
import { Icon, type IconName } from '../Icon';
import type { Ink } from '../look/ink';

export interface FactRowProps {
  icon: IconName;
  iconColor?: Ink;
  /** Cuts what is too long, for a line that begins with what matters. */
  oneLine?: boolean;
  children: ReactNode;
}

/** A short fact, on the bare ground. */
export const FactRow = ({ icon, iconColor = 'soft', oneLine, children }: FactRowProps) => (
  <View style={styles.row}>
    <Icon name={icon} size={18} color={iconColor} />
    <AppText type="small" color="soft" numberOfLines={oneLine ? 1 : undefined} style={styles.text}>
      {children}
    </AppText>
  </View>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    minHeight: size.touch - 2 * space.xs,
    paddingHorizontal: space.xs,
  },
  text: { flex: 1 },
});
