/*
 * Draws a pill that can be switched on and off, and a row that wraps several of them. A chip keeps
 * no state: its parent passes `selected` and changes it in answer to `onPress`. Pressing only dims
 * the pill, while being chosen changes its border, fill, ink and weight.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { color, disabledOpacity, radius, size, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Eased } from '../widgets/look/Eased';
import { Icon, type IconName } from '../widgets/Icon';
import { inkValue, type Ink } from '../widgets/look/ink';
import { Touchable } from '../widgets/Touchable';

export interface ChipProps {
  label: string;
  /** For screen readers, where the label alone says too little. */
  name?: string;
  onPress(): void;
  icon?: IconName;
  /** Somebody's face, 24 across, in place of the icon. */
  picture?: ReactNode;
  selected: boolean;
  disabled?: boolean;
  /** What it is filled with while it is chosen. */
  color?: Ink;
}

/**
 * A minimum, so that larger text can stretch the pill. A picture 24 across leaves (36 - 24) / 2 =
 * 6 above and below; at the side, 1 of border and 14 of padding less 9 give the same 6.
 */
const HEIGHT = 36;

export function Chip({ label, name, icon, picture, selected, onPress, disabled, color: fill = 'accent' }: ChipProps) {
  // The ink of a chosen chip doesn't depend on its fill, so another `color` has to be readable
  // under `onAccent`.
  const ink = selected ? 'onAccent' : 'soft';
  // Border and fill take one colour. The border stays 1 wide, so choosing doesn't change the size
  // of the chip.
  const chosen = { borderColor: inkValue(fill), backgroundColor: inkValue(fill) };
  return (
    <Touchable
      role="button"
      aria-label={name}
      aria-pressed={selected}
      disabled={disabled}
      onPress={onPress}
      reach={(size.touch - HEIGHT) / 2}
      style={[styles.touch, disabled && styles.off]}
    >
      {({ pressed }) => (
        <Eased at={pressed ? 1 : 0} opacity={[1, 0.75]} style={[styles.chip, selected && chosen]}>
          {icon && <Icon name={icon} size={13} color={ink} />}
          {picture && (
            <View aria-hidden style={styles.picture}>
              {picture}
            </View>
          )}
          <AppText type="actionSmall" color={ink} numberOfLines={1} style={[styles.label, !selected && styles.light]}>
            {label}
          </AppText>
        </Eased>
      )}
    </Touchable>
  );
}

export function ChipRow({ style, children }: { style?: StyleProp<ViewStyle>; children?: ReactNode }) {
  return <View style={[styles.row, style]}>{children}</View>;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  touch: { maxWidth: '100%', borderRadius: radius.pill },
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
  // As far from the side as from above and below.
  picture: { marginLeft: -9 },
  label: { flexShrink: 1 },
  light: { fontWeight: '500' },
});
