import { memo } from 'react';
import { StyleSheet } from 'react-native';

import { disabledOpacity, radius, size as sizes } from '../theme';
import { Eased } from './look/Eased';
import { Icon, type IconName } from './Icon';
import { inkValue, type Ink } from './look/ink';
import { Touchable } from './Touchable';

export interface IconButtonProps {
  icon: IconName;
  /** What the button does, for those who can't see the icon. */
  label: string;
  onPress(): void;
  /** Draws a disc behind the icon. */
  round?: boolean;
  /** The disc's diameter, or the icon's own size without one. */
  size?: number;
  color?: Ink;
  /** The disc's colour. */
  ground?: Ink;
  disabled?: boolean;
}

export const IconButton = memo(function IconButton(props: IconButtonProps) {
  const { icon, label, onPress, round, size, color = 'soft', ground, disabled } = props;
  const box = round ? (size ?? sizes.headerButton) : sizes.touch;
  const glyph = round ? 10 + box / 4 : (size ?? sizes.iconLarge);
  return (
    <Touchable
      role="button"
      aria-label={label}
      disabled={disabled}
      onPress={onPress}
      reach={Math.max(0, (sizes.touch - box) / 2)}
      style={[{ width: box, height: box }, styles.touch, disabled && styles.off]}
    >
      {({ pressed }) => (
        <Eased
          at={pressed ? 1 : 0}
          opacity={[1, 0.6]}
          style={[styles.disc, round && { backgroundColor: inkValue(ground ?? 'raised') }]}
        >
          <Icon name={icon} size={glyph} color={color} />
        </Eased>
      )}
    </Touchable>
  );
});

const styles = StyleSheet.create({
  touch: { borderRadius: radius.pill },
  off: { opacity: disabledOpacity },
  disc: { flex: 1, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
});
