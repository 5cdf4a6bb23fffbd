import { StyleSheet, View } from 'react-native';

import { color, radius } from '../../theme';
import { Icon, type IconName } from '../Icon';

export interface IconRingProps {
  icon: IconName;
  size?: number;
  /** For what is closed to the viewer. */
  isUnlit?: boolean;
}

/** A lit sign in a ring, at the head of what a screen says in its middle. */
export function IconRing({ icon, size = 34, isUnlit }: IconRingProps) {
  return (
    <View style={[styles.ring, isUnlit && styles.unlit]}>
      <Icon name={icon} size={size} color={isUnlit ? 'soft' : 'accent'} />
    </View>
  );
}

const styles = StyleSheet.create({
  ring: {
    width: 64,
    height: 64,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: color.accentLine,
    borderRadius: radius.pill,
    backgroundColor: color.accentGround,
    // Fades the ground out towards the ring.
    boxShadow: `inset 0 0 22px 8px ${color.ground}`,
  },
  unlit: { borderColor: color.outline, backgroundColor: color.control },
});
