import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { disabledOpacity, radius, size, space } from '../../theme';
import { AppText } from '../AppText';
import { Icon } from '../Icon';
import { Touchable } from '../Touchable';

export interface CheckboxProps {
  label: string;
  checked: boolean;
  onChange(checked: boolean): void;
  disabled?: boolean;
  /** Drawn in place of the label, where it holds links. */
  children?: ReactNode;
}

export function Checkbox({ label, checked, onChange, disabled, children }: CheckboxProps) {
  const toggle = () => onChange(!checked);
  return (
    <View style={[styles.row, disabled && styles.off]}>
      <Touchable
        role="checkbox"
        aria-label={label}
        aria-checked={checked}
        disabled={disabled}
        onPress={toggle}
        reach={(size.touch - size.iconLarge) / 2}
        style={styles.box}
      >
        <Icon name={checked ? 'checkbox-marked' : 'checkbox-blank-outline'} color={checked ? 'accent' : 'muted'} />
      </Touchable>
      {/* The box speaks for both; links inside the text stay reachable. */}
      <Pressable accessible={false} tabIndex={-1} disabled={disabled} onPress={toggle} style={styles.text}>
        {children ?? (
          <AppText type="small" color="soft">
            {label}
          </AppText>
        )}
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: size.touch },
  off: { opacity: disabledOpacity },
  // The icon's own air would set the box off from what stands above it.
  box: { marginLeft: -3, borderRadius: radius.tag },
  text: { flex: 1, justifyContent: 'center', minHeight: size.touch },
});
