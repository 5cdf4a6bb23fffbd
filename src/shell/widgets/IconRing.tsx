import { StyleSheet, View } from 'react-native';

import { color, radius } from '../theme';
import { Icon, type IconName } from './Icon';

/** A lit sign in a ring, at the head of what a screen says in its middle. */
export function IconRing({ icon, size = 34 }: { icon: IconName; size?: number }) {
  return (
    <View style={styles.ring}>
      <Icon name={icon} size={size} color="accent" />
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
});
