import { StyleSheet, View } from 'react-native';

import { color, disabledOpacity, radius, size, space } from '../../theme';
import { AppText } from '../AppText';
import { Icon, type IconName } from '../Icon';
import { Touchable } from '../Touchable';

export interface ActionRowProps {
  label: string;
  icon: IconName;
  onPress(): void;
  disabled?: boolean;
  /** For what can't be taken back. */
  isDangerous?: boolean;
}

/** One of the things that a sheet offers to do. */
export function ActionRow({ label, icon, disabled, isDangerous, onPress }: ActionRowProps) {
  const ink = isDangerous ? 'bad' : 'text';
  return (
    <Touchable role="button" disabled={disabled} onPress={onPress} style={[styles.row, disabled && styles.off]}>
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
  off: { opacity: disabledOpacity },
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
