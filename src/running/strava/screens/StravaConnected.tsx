/*
 * Refreshes what is known of the link and at once replaces itself with the health section of the
 * app settings; the spinner fills the moment between.
 */
import { useRouter } from 'expo-router';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import { color } from '@/shell/theme';
import { Spinner } from '@/shell/widgets/Spinner';

import { useStravaStore } from '../store';

/** Where the outside page leads back to once the link is allowed. */
export function StravaConnected() {
  const router = useRouter();
  useEffect(() => {
    void useStravaStore.getState().load();
    // Replaced rather than pushed, so that going back doesn't lead here again.
    router.replace('/(tabs)/profile/appsettings?section=health');
  }, [router]);
  return (
    <View style={styles.screen}>
      <Spinner size={32} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: color.ground },
});
