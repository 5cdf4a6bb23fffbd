import { useState, type ReactNode } from 'react';
import { Stack, useIsFocused } from 'expo-router';
import { SafeAreaProvider, useSafeAreaFrame, useSafeAreaInsets } from 'react-native-safe-area-context';
import { enableScreens } from 'react-native-screens';

import { useAuthStore } from '@/core/session/store';

import { color } from '../theme';
import { prefersReducedMotion } from '../widgets/look/reducedMotion';
import { WithAccount } from './WithAccount';

// Phones do this by themselves. In the browser, sections that don't show would stay within reach of the Tab key.
enableScreens();

const SIGN_IN = ['auth/login', 'auth/register'];
const MODALS = [...SIGN_IN, 'auth/onboarding', 'exercises/add', 'compose/post'];
/** One recording at a time: each of these is in the stack once, and only its own buttons lead out of it. */
const CAMERA = ['camera/record', 'camera/trim', 'camera/preview', 'camera/title'];
/** One run at a time: who starts another one comes back to it. */
const RUNS = ['running/live', 'running/treadmill'];

const screenOptions = () => ({
  headerShown: false,
  contentStyle: { backgroundColor: color.ground },
  // A phone would go on sliding its screens where the person asked for less motion.
  animation: prefersReducedMotion() ? ('fade' as const) : undefined,
});

/** The stack that holds every screen of the app. */
export function Screens() {
  const insets = useSafeAreaInsets();
  const frame = useSafeAreaFrame();
  return (
    // With a provider of their own, screens below a banner keep no room for the status bar that it covers.
    <SafeAreaProvider initialMetrics={{ insets, frame }}>
      <Stack
        screenOptions={screenOptions}
        screenLayout={({ route, children }) => <ScreenGate name={route.name}>{children}</ScreenGate>}
      >
        <Stack.Screen name="(tabs)" />
        <Stack.Screen name="index" options={{ animation: 'none' }} />
        {MODALS.map((name) => (
          <Stack.Screen key={name} name={name} options={{ presentation: 'modal' }} />
        ))}
        {RUNS.map((name) => (
          <Stack.Screen key={name} name={name} dangerouslySingular />
        ))}
        {CAMERA.map((name) => (
          <Stack.Screen key={name} name={name} dangerouslySingular options={{ gestureEnabled: false }} />
        ))}
      </Stack>
    </SafeAreaProvider>
  );
}

/**
 * Keeps a screen back until it is wanted: what belongs to an account waits until we know whose it is, and what lies
 * beneath the screen that an address opened isn't loaded before somebody goes back to it.
 */
function ScreenGate({ name, children }: { name: string; children: ReactNode }) {
  const hasChecked = useAuthStore((store) => store.hasChecked);
  const isFocused = useIsFocused();
  const [wasFocused, setWasFocused] = useState(isFocused);
  if (isFocused && !wasFocused) setWasFocused(true);
  return wasFocused && (hasChecked || SIGN_IN.includes(name)) ? (
    <WithAccount screen={name}>{children}</WithAccount>
  ) : null;
}
