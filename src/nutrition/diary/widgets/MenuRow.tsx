/*
 * Draws one choice of a menu as a button: an icon on a ground of its own and the label beside it.
 * A press goes straight to onPress, also for a dangerous choice, so asking back or closing the
 * menu is up to the caller.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

export interface MenuRowProps {
  label: string;
  icon: IconName;
  onPress(): void;
  /** For what can't be taken back. */
  isDangerous?: boolean;
}

export function MenuRow({ label, icon, isDangerous, onPress }: MenuRowProps) {
  // Icon and label share this ink. The ground changes separately: styles.danger stands after
  // styles.icon in the list, so that its backgroundColor wins.
  const ink = isDangerous ? 'bad' : 'text';
  return (
    <Touchable role="button" onPress={onPress} style={styles.row}>
      <View style={[styles.icon, isDangerous && styles.danger]}>
        <Icon name={icon} size={size.iconMedium} color={ink} />
      </View>
      <AppText type="bodyStrong" color={ink}>
        {label}
      </AppText>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: size.buttonLarge,
    borderRadius: radius.inner,
  },
  icon: {
    width: size.headerButton,
    height: size.headerButton,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.inner,
    backgroundColor: color.control,
  },
  danger: { backgroundColor: color.badGround },
});
