import { StyleSheet } from 'react-native';
import { router } from 'expo-router';

import { openSection } from '../../navigation';
import { color, radius } from '../../theme';
import { Eased } from '../look/Eased';
import { Icon } from '../Icon';
import { Touchable } from '../Touchable';

/** From a screen that lies over the tab bar, it lies over that one in turn, so that the way back leads there. */
const openSearch = () => (router.canDismiss() ? router.push('/search') : openSection('/(tabs)/explore'));

/** Leads from a screen's header to the search over everything. */
export function SearchButton({ size = 36 }: { size?: number }) {
  return (
    <Touchable
      role="button"
      aria-label="Search"
      reach={8}
      onPress={openSearch}
      style={[styles.touch, { width: size, height: size }]}
    >
      {({ pressed }) => (
        <Eased at={pressed ? 1 : 0} opacity={[1, 0.6]} style={styles.disc}>
          <Icon name="magnify" size={size / 2} color="soft" />
        </Eased>
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  touch: { borderRadius: radius.pill },
  disc: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.raised,
  },
});
