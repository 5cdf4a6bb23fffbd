/*
 * Makes a simple screen component out of a name. The component reads the navigation it is shown
 * in, the username from the profile store and the screen's insets, and offers a button that leads
 * to the feed. The name is fixed when the component is made; the rest is read anew on each render.
 */
import { StyleSheet, View } from 'react-native';
import { useNavigation } from 'expo-router';

import { useProfileStore } from '@/core/profile/store';

import { openSection } from './navigation';
import { color, space } from './theme';
import { AppText } from './widgets/AppText';
import { Button } from './widgets/Button';
import { IconButton } from './widgets/IconButton';
import { useInsets } from './widgets/useInsets';

/** Only screens of the drawer group have it. */
interface DrawerNavigation {
  /**
   * Optional, since the same component also serves routes outside the drawer; without it the menu
   * button is left out.
   */
  toggleDrawer?(): void;
}

/** Stands where a screen isn't built yet. */
export function placeholder(name: string) {
  // Each call makes a new component type. Call `placeholder` once per route, outside of rendering,
  // or React would mount the screen afresh every time.
  function PlaceholderScreen() {
    const { toggleDrawer } = useNavigation<DrawerNavigation>();
    const username = useProfileStore((store) => store.username);
    const insets = useInsets();
    return (
      <View style={[styles.screen, { paddingTop: insets.top + space.s }]}>
        <View style={styles.header}>
          {toggleDrawer && <IconButton icon="menu" label="Menu" onPress={toggleDrawer} />}
        </View>
        <View style={styles.content}>
          <AppText type="head" align="center">
            {name}
          </AppText>
          {username && <AppText color="soft">@{username}</AppText>}
          <View style={styles.action}>
            <Button label="Go to the feed" kind="tonal" onPress={() => openSection('/workouts/live_feed')} />
          </View>
        </View>
      </View>
    );
  }
  return PlaceholderScreen;
}

/**
 * The header keeps its height of 44 without a menu button too, so the content is centred alike in
 * both cases.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, paddingHorizontal: space.l, backgroundColor: color.ground },
  header: { minHeight: 44, justifyContent: 'center', alignItems: 'flex-start' },
  content: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.s },
  action: { marginTop: space.l },
});
