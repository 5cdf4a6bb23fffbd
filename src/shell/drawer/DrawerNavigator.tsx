/*
 * Sets up the drawer that lies in front of its screens and hands its props to the menu. The
 * navigator's state flows into Content, which derives from it whether the menu can be reached, so
 * no open flag is kept here.
 */
import { StyleSheet, View } from 'react-native';
import { Drawer, getDrawerStatusFromState, type DrawerContentComponentProps } from 'expo-router/drawer';

import { color } from '../theme';
import { outOfReach } from '../widgets/press/outOfReach';
import { CustomDrawerContent } from './CustomDrawerContent';

/** Screens with a menu that slides in over them. */
export function DrawerNavigator() {
  return (
    <Drawer
      drawerContent={(props) => <Content {...props} />}
      screenOptions={{
        headerShown: false,
        drawerType: 'front',
        drawerStyle: { backgroundColor: color.raised },
        sceneStyle: { backgroundColor: color.ground },
      }}
    >
      <Drawer.Screen name="notes/index" options={{ title: 'Notes' }} />
      <Drawer.Screen name="feedback" options={{ title: 'Feedback' }} />
      <Drawer.Screen name="settings/cache" options={{ title: 'Storage & Cache' }} />
    </Drawer>
  );
}

/** Closed, the menu lies beside the screen. */
function Content(props: DrawerContentComponentProps) {
  // The menu stays mounted while closed, so outOfReach is told about that status; it is worked out
  // anew from the state at each render.
  return (
    <View {...outOfReach(getDrawerStatusFromState(props.state) === 'closed')} style={styles.content}>
      <CustomDrawerContent {...props} />
    </View>
  );
}

const styles = StyleSheet.create({ content: { flex: 1 } });
