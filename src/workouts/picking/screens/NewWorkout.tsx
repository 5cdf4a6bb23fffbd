import { useCallback, useState } from 'react';
import { useFocusEffect, useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { CACHE_TTL } from '@/core/cache/jsonCache';
import { useAuthStore } from '@/core/session/store';
import { exerciseThumbnailUrl } from '@/exercises/media';
import type { Exercise } from '@/exercises/records';
import { LoginToSeeExercises } from '@/exercises/widgets/NoExercises';
import { TAB_BAR_HEIGHT, tabBarBottomOffset } from '@/shell/tabs/barGeometry';
import { color } from '@/shell/theme';
import { PinnedAction } from '@/shell/widgets/buttons/PinnedAction';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { useStore } from '../../store';
import { goBack, replaceByStrength } from '../exits';
import { OwnExercises, PublicExercises, useExerciseLists } from '../widgets/ExerciseLists';
import { PickerHeader } from '../widgets/PickerHeader';
import { StripPages } from '../widgets/StripPages';

/** The place of the page with everybody's exercises. */
const PUBLIC = 1;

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
  const [page, setPage] = useState(0);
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
  };
  return (
    <>
      <StripPages
        label="Exercises"
        shown={page}
        onShow={setPage}
        pages={[
          {
            title: 'My Exercises',
            content: (
              <OwnExercises
                {...list}
                message="You haven't added any exercises yet."
                onBrowsePublic={() => setPage(PUBLIC)}
              />
            ),
          },
          { title: 'Public Exercises', content: <PublicExercises {...list} message="No public exercises found." /> },
        ]}
      />
      <View style={[styles.footer, { paddingBottom: tabBarBottomOffset(insets.bottom) + TAB_BAR_HEIGHT }]}>
        <PinnedAction aboveTabs label={`Next (${count})`} disabled={count === 0} onPress={() => void create()} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  // The tab bar lies over the screen's end.
  footer: { backgroundColor: color.ground },
});
