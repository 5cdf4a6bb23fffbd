/*
 * Puts the header above the tab with the viewer's exercises, on a ground that fills the screen;
 * loading and listing are left to the tab.
 */
import { StyleSheet, View } from 'react-native';

import { color } from '@/shell/theme';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { MyExercisesTab } from '../widgets/MyExercisesTab';

/** The exercise library as a screen of its own. */
export function MyExercisesScreen() {
  return (
    <View style={styles.screen}>
      <ScreenHeader title="My Exercises" />
      <MyExercisesTab />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: color.ground } });
