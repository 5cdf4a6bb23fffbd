import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { color } from '@/shell/theme';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { NewWorkoutDialog } from '../list/NewWorkoutDialog';
import { WorkoutsList } from '../list/WorkoutsList';

/** The viewer's workouts as a screen of their own. */
export function WorkoutsListScreen() {
  const [isDialogOpen, setIsDialogOpen] = useState(false);
  return (
    <View style={styles.screen}>
      <ScreenHeader title="My Workouts" />
      <WorkoutsList onCreateWorkout={() => setIsDialogOpen(true)} />
      {isDialogOpen && <NewWorkoutDialog onClose={() => setIsDialogOpen(false)} />}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: color.ground } });
