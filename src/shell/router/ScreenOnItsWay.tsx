/*
 * Fills the place of a route while its code is fetched: with nothing at first, then with a
 * spinner, or with a message when the device is offline. One timer, started on mounting, decides
 * when anything shows at all. The connection is read anew in each render, so spinner and message
 * change places while this stays mounted.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { router } from 'expo-router';

import { useIsOnline } from '@/core/connectivity';

import { space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Button } from '../widgets/Button';
import { Spinner } from '../widgets/Spinner';

/** What comes sooner needs no sign. */
const PATIENCE_MS = 400;

/** In place of a screen whose code is still to come. Without reception it comes by itself once that is back. */
export function ScreenOnItsWay() {
  const isOnline = useIsOnline();
  const [takesLong, setTakesLong] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setTakesLong(true), PATIENCE_MS);
    // A screen that arrives within the pause unmounts this, and the timer goes with it.
    return () => clearTimeout(timer);
  }, []);

  // Holds offline too: the message also waits out the 400 ms.
  if (!takesLong) return null;
  if (isOnline) {
    return (
      <View role="progressbar" aria-label="Loading" style={styles.screen}>
        <Spinner size={28} />
      </View>
    );
  }
  return (
    <View style={styles.screen}>
      <AppText type="head" role="heading" align="center">
        This screen can&apos;t be loaded
      </AppText>
      <AppText color="soft" align="center">
        Loads by itself as soon as you are online again.
      </AppText>
      {router.canGoBack() && <Button label="Go back" kind="quiet" onPress={router.back} />}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.m, padding: space.xl },
});
