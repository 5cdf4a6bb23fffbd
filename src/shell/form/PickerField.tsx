import { StyleSheet } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

interface PickerFieldProps {
  label: string;
  /** Its accessible name, where the label doesn't say enough. */
  name?: string;
  icon?: IconName;
  endIcon?: IconName;
  /** The label is a value, and no request for one. */
  isSet?: boolean;
  /** The label explains something, and is never cut. */
  wraps?: boolean;
  onPress(): void;
}

/** Looks like a field and opens what its value is chosen with. */
export const PickerField = ({ label, name, icon, endIcon, isSet, wraps, onPress }: PickerFieldProps) => (
  <Touchable role="button" aria-label={name} onPress={onPress} style={styles.field}>
    {icon && <Icon name={icon} size={size.iconMedium} color="soft" />}
    <AppText numberOfLines={wraps ? undefined : 1} color={isSet ? 'text' : 'muted'} style={styles.label}>
      {label}
    </AppText>
    {endIcon && <Icon name={endIcon} size={size.iconMedium} color="soft" />}
  </Touchable>
);

const styles = StyleSheet.create({
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: size.field,
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    borderWidth: 1,
    borderColor: color.outline,
    borderRadius: radius.field,
    backgroundColor: color.card,
  },
  label: { flex: 1 },
});
