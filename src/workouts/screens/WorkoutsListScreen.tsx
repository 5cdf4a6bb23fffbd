import { StyleSheet, View } from 'react-native';

import { color } from '@/shell/theme';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { WorkoutsList } from '../list/WorkoutsList';

/** The viewer's workouts as a screen of their own. */
export const WorkoutsListScreen = () => (
  <View style={styles.screen}>
    <ScreenHeader title="My Workouts" />
    <WorkoutsList />
  </View>
);

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: color.ground } });
