import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Spinner } from '@/shell/widgets/Spinner';

const goBack = () => (router.canGoBack() ? router.back() : router.replace('/'));

/** Until the workout or the exercise is there, and where it never comes. */
export function NothingToPlay({ isWorkoutKnown }: { isWorkoutKnown: boolean }) {
  return (
    <View style={styles.screen}>
      <Spinner size={44} color="soft" />
      <AppText color="soft">{isWorkoutKnown ? 'Loading exercise…' : 'Loading workout…'}</AppText>
      <Button label="Go Back" kind="line" onPress={goBack} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.l, backgroundColor: color.ground },
});
