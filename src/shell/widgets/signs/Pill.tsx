import { StyleSheet, View } from 'react-native';

import { radius } from '../../theme';
import { AppText } from '../AppText';
import { Icon, type IconName } from '../Icon';
import { groundOf, type Ink } from '../look/ink';

export interface PillProps {
  label: string;
  icon?: IconName;
  color?: Ink;
}

/** Says what is new. */
export function Pill({ label, icon, color = 'accent' }: PillProps) {
  return (
    <View style={[styles.pill, { backgroundColor: groundOf(color) }]}>
      {icon && <Icon name={icon} size={14} color={color} />}
      <AppText type="caption" color={color} numberOfLines={1} style={styles.text}>
        {label}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    flexShrink: 1,
    gap: 4,
    minHeight: 24,
    paddingHorizontal: 10,
    borderRadius: radius.pill,
  },
  text: { flexShrink: 1, fontWeight: '700' },
});
