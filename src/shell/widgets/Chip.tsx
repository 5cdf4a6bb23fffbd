/*
 * Draws a small pill that is either chosen or not. It keeps no state: a press only calls
 * `onPress`, and the owner passes the new `chosen`, which sets both the colours and what a screen
 * reader is told. `Touchable` hands its pressed state to `Eased`, which dims the pill meanwhile.
 */
import { StyleSheet } from 'react-native';

import { color, disabledOpacity, radius, size } from '../theme';
import { AppText } from './AppText';
import { Eased } from './Eased';
import { Icon, type IconName } from './Icon';
import { Touchable } from './Touchable';

export interface ChipProps {
  label: string;
  onPress(): void;
  chosen?: boolean;
  icon?: IconName;
  disabled?: boolean;
}

/**
 * Less than `size.touch`, so `reach` adds half of the difference on each side. It is a minimum,
 * and larger text can make the chip taller.
 */
const HEIGHT = 36;

export function Chip({ label, onPress, chosen = false, icon, disabled }: ChipProps) {
  // Icon and label share one colour, which changes together with the ground beneath them.
  const ink = chosen ? 'onAccent' : 'soft';
  return (
    <Touchable
      role="button"
      aria-pressed={chosen}
      disabled={disabled}
      onPress={onPress}
      reach={(size.touch - HEIGHT) / 2}
      style={[styles.touch, disabled && styles.off]}
    >
      {({ pressed }) => (
        <Eased at={pressed ? 1 : 0} opacity={[1, 0.75]} style={[styles.chip, chosen && styles.chosen]}>
          {icon && <Icon name={icon} size={13} color={ink} />}
          <AppText type="actionSmall" color={ink} style={!chosen && styles.light}>
            {label}
          </AppText>
        </Eased>
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  touch: { borderRadius: radius.pill },
  off: { opacity: disabledOpacity },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: HEIGHT,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderColor: color.line,
    borderRadius: radius.pill,
    backgroundColor: color.ground,
  },
  chosen: { borderColor: color.accent, backgroundColor: color.accent },
  light: { fontWeight: '500' },
});
