/*
 * Sets up the tab navigator and connects its state to the floating bar. `Bar` reads the stores,
 * turns the navigator's current route into a section, and passes presses back as navigation. It
 * also holds whether the Create menu is open, so the menu is mounted on opening and starts anew
 * each time.
 */
import { useState } from 'react';
import { useIsFocused, useRouter } from 'expo-router';
import { Tabs, type BottomTabBarProps } from 'expo-router/js-tabs';

import { useNavPrefsStore } from '@/core/navPrefs/store';
import { useProfileStore } from '@/core/profile/store';
import { useAuthStore } from '@/core/session/store';

import { color } from '../theme';
import { WithAccount } from '../root/WithAccount';
import { useIsSettling } from '../useIsSettling';
import { barEntries, sectionOf } from './barEntries';
import { CreateMenu } from './CreateMenu';
import { TabBar } from './TabBar';
import { useKeyboardShown } from './useKeyboardShown';

/**
 * Outside the component, so that the navigator gets the same object at every render.
 */
const screenOptions = { headerShown: false, sceneStyle: { backgroundColor: color.ground } };

/** The main sections, with the bar floating over them. */
export function TabsLayout() {
  // Going back retraces every visit, also repeated ones: from A to B to A, back leads to B and
  // then to A.
  return (
    <Tabs
      initialRouteName="workouts/live_feed"
      backBehavior="fullHistory"
      screenOptions={screenOptions}
      screenLayout={({ route, children }) => <WithAccount screen={route.name}>{children}</WithAccount>}
      tabBar={(props) => <Bar {...props} />}
    />
  );
}

function Bar({ state, navigation, insets }: BottomTabBarProps) {
  const router = useRouter();
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  const tabs = useNavPrefsStore((store) => store.tabs);
  const layout = useNavPrefsStore((store) => store.layout);
  const nutritionTracking = useProfileStore((store) => store.nutritionTracking);
  const [isCreating, setIsCreating] = useState(false);
  const isTyping = useKeyboardShown();
  // Screens above the bar have their own buttons where it lies.
  const isSettling = useIsSettling(useIsFocused());

  // A section the navigator has no route for is passed over in silence.
  const open = (screen: string) => {
    const route = state.routes.find(({ name }) => name === screen);
    if (!route) return;
    // Screens hear of it too: a press on the section that shows already scrolls it to its top.
    const press = navigation.emit({ type: 'tabPress', target: route.key, canPreventDefault: true });
    // A screen that has dealt with the press itself prevents the default, and then nothing
    // navigates. The route's own params go along, so a section comes back with those it had.
    if (!press.defaultPrevented) navigation.navigate(route.name, route.params);
  };

  // The bar goes while the keyboard is up, but the menu stands outside that condition: a keyboard
  // that opens doesn't close it.
  return (
    <>
      {!isTyping && (
        <TabBar
          {...barEntries({ tabs, layout, nutritionTracking })}
          currentSection={sectionOf(state.routes[state.index]?.name ?? '')}
          isLoggedIn={isLoggedIn}
          bottomInset={insets.bottom}
          isSettling={isSettling}
          onOpen={open}
          onCreate={() => setIsCreating(true)}
          onLogIn={() => router.push('/auth/login')}
        />
      )}
      {isCreating && <CreateMenu onClose={() => setIsCreating(false)} />}
    </>
  );
}
