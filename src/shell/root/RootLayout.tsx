import { useEffect } from 'react';
import { ThemeProvider, usePathname } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { StyleSheet, View } from 'react-native';

import { RootView } from '@/native/rootView';

import { AppDialogHost } from '../dialog/AppDialogHost';
// Here from the start, as a session may end in the first second.
import '../form/keptForms';
import { ErrorBoundary } from './ErrorBoundary';
import './historyGuard';
import { Banners, Companions } from './Joined';
import { Screens } from './Screens';
import { navigationTheme } from './navigationTheme';
import { color, maxAppWidth } from '../theme';
import { useAppStart } from './useAppStart';
import { useBrowserHistory } from './useBrowserHistory';
import { useSessionWatch } from './useSessionWatch';
import { useViewerUpkeep } from './useViewerUpkeep';
import { catchSecondTap } from '../widgets/press/catchSecondTap';

/** A screen that is opened by its address has the sections beneath it, so that going back leads somewhere. */
export const unstable_settings = { initialRouteName: '(tabs)' };

/** Stands around every screen, from the start of the app to its end. */
export function RootLayout() {
  useAppStart();
  return (
    <RootView style={styles.ground}>
      <StatusBar style="light" />
      <Upkeep />
      <View style={styles.app}>
        <ErrorBoundary>
          <ThemeProvider value={navigationTheme}>
            <Companions />
            <Banners place="above" />
            <Screens />
            <Banners place="over" />
            <AppDialogHost />
          </ThemeProvider>
        </ErrorBoundary>
      </View>
    </RootView>
  );
}

/** Draws nothing, so that what it follows doesn't draw the whole app again. */
function Upkeep() {
  useSessionWatch();
  useViewerUpkeep();
  useBrowserHistory();
  const path = usePathname();
  useEffect(catchSecondTap, [path]);
  return null;
}

const styles = StyleSheet.create({
  ground: { flex: 1, backgroundColor: color.ground },
  app: { flex: 1, width: '100%', maxWidth: maxAppWidth, alignSelf: 'center', overflow: 'hidden' },
});
