import { useCallback, useState } from 'react';
import { useFocusEffect, useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { CACHE_TTL } from '@/core/cache/jsonCache';
import { useAuthStore } from '@/core/session/store';
import { exerciseThumbnailUrl } from '@/exercises/media';
import type { Exercise } from '@/exercises/records';
import { LoginToSeeExercises } from '@/exercises/widgets/NoExercises';
import { PrimaryButton } from '@/shell/form';
import { TAB_BAR_CLEARANCE, TAB_BAR_HEIGHT, tabBarBottomOffset } from '@/shell/tabs/barGeometry';
import { color, space } from '@/shell/theme';
import { gradient } from '@/shell/widgets/gradient';
import { useInsets } from '@/shell/widgets/useInsets';

import { useStore } from '../../store';
import { goBack, replaceByStrength } from '../exits';
import { OwnExercises, PublicExercises, useExerciseLists } from '../widgets/ExerciseLists';
import { PickerHeader } from '../widgets/PickerHeader';
import { StripPages } from '../widgets/StripPages';

const previewOf = ({ previewGifUrl, thumbnailUrl }: Exercise) => previewGifUrl ?? thumbnailUrl;

/** Makes a workout of the exercises that are picked, in the order of picking. */
export function NewWorkout() {
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  // The screen stays behind when somebody leaves it. Who comes back finds the picks, and the lists from the beginning.
  const [visit, setVisit] = useState(0);
  const leave = (go: () => void) => {
    go();
    setVisit(visit + 1);
  };
  return (
    <View style={styles.screen}>
      <PickerHeader title="Select Exercises" onClose={() => leave(goBack)} />
      {isLoggedIn ? <Picker key={visit} onCreated={() => leave(replaceByStrength)} /> : <LoginToSeeExercises />}
    </View>
  );
}

function Picker({ onCreated }: { onCreated(): void }) {
  const router = useRouter();
  const insets = useInsets();
  const count = useStore((store) => store.selectedExerciseIds.length);
  useExerciseLists();
  useFocusEffect(
    useCallback(() => {
      // The new workout is named by how many there are.
      void useStore.getState().loadWorkouts({ maxAgeMs: CACHE_TTL.medium });
    }, []),
  );

  const create = async () => {
    const { selectedExerciseIds, createWorkoutFromSelection } = useStore.getState();
    // A second tap comes before the button is drawn as disabled.
    if (selectedExerciseIds.length === 0) return;
    await createWorkoutFromSelection();
    onCreated();
  };

  const list = {
    pictureOf: previewOf,
    standInOf: exerciseThumbnailUrl,
    onAddPress: () => router.push('/exercises/add'),
    bottomSpace: insets.bottom + 110 + TAB_BAR_CLEARANCE,
  };
  return (
    <>
      <StripPages
        label="Exercises"
        pages={[
          { title: 'My Exercises', content: <OwnExercises {...list} message="You haven't added any exercises yet." /> },
          { title: 'Public Exercises', content: <PublicExercises {...list} message="No public exercises found." /> },
        ]}
      />
      <View style={[styles.footer, { paddingBottom: tabBarBottomOffset(insets.bottom) + TAB_BAR_HEIGHT + 10 }]}>
        <PrimaryButton label={`Next (${count})`} disabled={count === 0} onPress={() => void create()} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  footer: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingTop: space.xl,
    paddingHorizontal: space.l,
    pointerEvents: 'box-none',
    ...gradient(`to top, ${color.ground} 60%, ${color.transparent}`),
  },
});
