/*
 * Lists the places the drawer leads to, with rows that depend on whether someone is signed in. The
 * rows come from constant items: a press closes the drawer and then pushes the item's path, and
 * the current path decides which row is lit. Logout is a row apart, since it asks through
 * useSignOut instead of opening a path.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { usePathname, useRouter } from 'expo-router';
import type { DrawerContentComponentProps } from 'expo-router/drawer';

import { useAuthStore } from '@/core/session/store';

import { color, radius, size, space } from '../theme';
import { useSignOut } from '../useSignOut';
import { AppText } from '../widgets/AppText';
import { Icon, type IconName } from '../widgets/Icon';
import { Touchable } from '../widgets/Touchable';
import { useInsets } from '../widgets/look/useInsets';

interface Item {
  label: string;
  icon: IconName;
  path: string;
  /** Only places of their own show that one is there. */
  isPlace?: boolean;
}

const NOTES: Item = { label: 'Notes', icon: 'note-text-outline', path: '/notes', isPlace: true };
/**
 * Without isPlace this row is never lit, even while its path is open; the same goes for the login
 * and register rows.
 */
const ADD_EXERCISE: Item = { label: 'Add Exercise', icon: 'plus-box-outline', path: '/exercises/add' };
const LOGIN: Item = { label: 'Login', icon: 'login', path: '/auth/login' };
const REGISTER: Item = { label: 'Create account', icon: 'account-plus-outline', path: '/auth/register' };
/**
 * Compared by identity in paramsOf, so a copy of this object would open the screen without its tab
 * and time.
 */
const WORKOUTS: Item = { label: 'Workouts', icon: 'dumbbell', path: '/workouts', isPlace: true };
const PICKER: Item = { label: 'Exercise Picker', icon: 'playlist-plus', path: '/workouts/new', isPlace: true };
const STORAGE: Item = { label: 'Storage & Cache', icon: 'database-outline', path: '/settings/cache', isPlace: true };
const FEEDBACK: Item = { label: 'Feedback', icon: 'message-draw', path: '/feedback', isPlace: true };

/** The time makes a screen that shows already treat this as a new request. */
const paramsOf = (item: Item) => (item === WORKOUTS ? { initialTab: 'workouts', t: String(Date.now()) } : {});

export function CustomDrawerContent({ navigation }: Pick<DrawerContentComponentProps, 'navigation'>) {
  const router = useRouter();
  const path = usePathname();
  const insets = useInsets();
  // A change of the session redraws the menu, as the component subscribes to this one value.
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);

  const close = () => {
    // An error while closing is only logged, so that the navigation or the logout question that
    // follows still happens.
    try {
      navigation.closeDrawer();
    } catch (error) {
      console.warn('Failed to close drawer', error);
    }
  };
  // Closes at once and pushes in a later task. The params are built in that task too, so each
  // press carries the time of its own push.
  const open = (item: Item) => {
    close();
    // In a step of its own, or going back would lead to the open drawer.
    setTimeout(() => router.push({ pathname: item.path, params: paramsOf(item) }));
  };
  const { isSigningOut, askToSignOut } = useSignOut();
  const logOut = () => {
    close();
    // While a sign-out is running, another press closes the drawer but doesn't ask again.
    if (!isSigningOut) askToSignOut();
  };

  // The path has to match exactly: on /workouts/new only Exercise Picker is lit, not Workouts as
  // well. Labels serve as keys, so they must differ within a group.
  const row = (item: Item) => (
    <DrawerRow
      key={item.label}
      label={item.label}
      icon={item.icon}
      isCurrent={item.isPlace === true && item.path === path}
      onPress={() => open(item)}
    />
  );

  return (
    <View style={[styles.drawer, { paddingTop: insets.top, paddingBottom: insets.bottom + space.s }]}>
      <ScrollView contentContainerStyle={styles.list}>
        <AppText type="title" style={styles.title}>
          Trenix
        </AppText>
        <View style={styles.divider} />
        {[WORKOUTS, PICKER].map(row)}
        <View style={styles.divider} />
        {(isLoggedIn ? [NOTES, ADD_EXERCISE] : [LOGIN, REGISTER]).map(row)}
        {isLoggedIn && <DrawerRow label="Logout" icon="logout" onPress={logOut} />}
      </ScrollView>
      <View style={styles.list}>
        <View style={styles.divider} />
        {(isLoggedIn ? [STORAGE, FEEDBACK] : [STORAGE]).map(row)}
      </View>
    </View>
  );
}

interface DrawerRowProps {
  label: string;
  icon: IconName;
  isCurrent?: boolean;
  onPress(): void;
}

/**
 * Marks the current row twice, by colour and by aria-current. The attribute is left out of the
 * other rows, which is how the current one can be told apart without seeing it.
 */
function DrawerRow({ label, icon, isCurrent = false, onPress }: DrawerRowProps) {
  return (
    <Touchable
      role="button"
      aria-label={label}
      aria-current={isCurrent ? 'page' : undefined}
      onPress={onPress}
      style={[styles.row, isCurrent && styles.lit]}
    >
      <Icon name={icon} color={isCurrent ? 'accent' : 'muted'} />
      <AppText type="bodyStrong" color={isCurrent ? 'accent' : 'text'}>
        {label}
      </AppText>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  drawer: { flex: 1 },
  list: { paddingHorizontal: space.s },
  title: { paddingHorizontal: space.m, paddingVertical: space.l },
  divider: { height: 1, marginVertical: space.s, marginHorizontal: space.m, backgroundColor: color.divider },
  row: {
    minHeight: size.buttonLarge,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.m,
    borderRadius: radius.inner,
  },
  lit: { backgroundColor: color.control },
});
