import { Drawer } from 'expo-router/drawer';

import { color } from '../theme';
import { CustomDrawerContent } from './CustomDrawerContent';

/** Screens with a menu that slides in over them. */
export function DrawerNavigator() {
  return (
    <Drawer
      drawerContent={(props) => <CustomDrawerContent {...props} />}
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
