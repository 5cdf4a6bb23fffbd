/*
 * Draws a switch that holds no state of its own. Switch takes the press and reports the opposite
 * value, and SwitchFace draws whatever value it is given. The sizes shared at the top set the
 * track, the thumb and how far it slides.
 */
import { StyleSheet, View } from 'react-native';

import { color, disabledOpacity, radius, size } from '../../theme';
import { Eased } from '../look/Eased';
import { Touchable } from '../Touchable';

export interface SwitchProps {
  /** What it turns on and off. */
  label: string;
  value: boolean;
  /**
   * Gets the value asked for; the thumb moves only once the owner passes it back as `value`.
   */
  onChange(value: boolean): void;
  disabled?: boolean;
}

export const SWITCH_WIDTH = 48;
const HEIGHT = 28;
const THUMB = 20;
const EDGE = 1;
/**
 * Room between border and thumb, counted inside the border: (28 - 20) / 2 - 1 = 3.
 */
const INSET = (HEIGHT - THUMB) / 2 - EDGE;

/** Of a row that is the target as a whole take `SettingRow`. */
export const Switch = ({ label, value, onChange, disabled }: SwitchProps) => (
  <Touchable
    role="switch"
    aria-label={label}
    aria-checked={value}
    disabled={disabled}
    reach={(size.touch - HEIGHT) / 2}
    onPress={() => onChange(!value)}
    style={disabled && styles.off}
  >
    <SwitchFace value={value} />
  </Touchable>
);

/**
 * The thumb slides from 3 to 48 - 20 - 3 - 2 = 23, which leaves the same 3 at the far end.
 */
export const SwitchFace = ({ value }: { value: boolean }) => (
  <View style={[styles.track, value && styles.on]}>
    <Eased
      at={value ? 1 : 0}
      translateX={[INSET, SWITCH_WIDTH - THUMB - INSET - 2 * EDGE]}
      style={[styles.thumb, value && styles.thumbOn]}
    />
  </View>
);

const styles = StyleSheet.create({
  off: { opacity: disabledOpacity },
  track: {
    justifyContent: 'center',
    width: SWITCH_WIDTH,
    height: HEIGHT,
    borderWidth: EDGE,
    borderColor: color.outline,
    borderRadius: radius.pill,
    backgroundColor: color.control,
  },
  on: { borderColor: color.accentLine, backgroundColor: color.accentGround },
  thumb: { width: THUMB, height: THUMB, borderRadius: radius.pill, backgroundColor: color.muted },
  thumbOn: { backgroundColor: color.accent },
});
