import { useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useLocalSearchParams, useRouter } from 'expo-router';

import { MyExercisesTab } from '@/exercises/widgets/MyExercisesTab';
import { Pager, type PagerHandle } from '@/shell/gestures/Pager';
import { color, size } from '@/shell/theme';
import { useIsSettling } from '@/shell/useIsSettling';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { SearchButton } from '@/shell/widgets/buttons/SearchButton';
import { Segmented } from '@/shell/form/Segmented';
import { StillView } from '@/shell/widgets/press/StillView';

import { NewWorkoutDialog } from '../list/NewWorkoutDialog';
import { WorkoutsList } from '../list/WorkoutsList';

const pages = [
  { value: 'workouts', label: 'My Workouts' },
  { value: 'exercises', label: 'My Exercises' },
] as const;
type PageKey = (typeof pages)[number]['value'];

/** The page that shows: the one that the screen was last opened for, until the viewer changes it. */
function usePage() {
  // With another time in `t` it is another opening, if of the same page.
  const { initialTab, t } = useLocalSearchParams<{ initialTab?: string; t?: string }>();
  const opening = `${initialTab} ${t}`;
  const asked: PageKey = initialTab === 'exercises' ? 'exercises' : 'workouts';
  const [page, setPage] = useState({ shown: asked, opening });
  if (page.opening !== opening) setPage({ shown: asked, opening });
  const show = (shown: PageKey) => setPage((before) => ({ ...before, shown }));
  return { page: page.shown, showPage: show, isSettling: useIsSettling(opening) };
}

/** Strength training: the viewer's workouts, and the exercises that they are made of. */
export function WorkoutsScreen() {
  const router = useRouter();
  const { page, showPage, isSettling } = usePage();
  const [isDialogOpen, setIsDialogOpen] = useState(false);

  const pager = useRef<PagerHandle>(null);
  const index = pages.findIndex(({ value }) => value === page);
  useEffect(() => pager.current?.setPage(index), [index]);
  // The library loads when it is first wanted. Then both stay: a rest may be running on the other page.
  const [hasExercises, setHasExercises] = useState(false);
  if (page === 'exercises' && !hasExercises) setHasExercises(true);

  const showNewWorkout = () => {
    showPage('workouts');
    router.setParams({ initialTab: 'workouts', t: String(Date.now()) });
  };

  return (
    <StillView isStill={isSettling} style={styles.screen}>
      <ScreenHeader title="Strength" actions={<SearchButton size={size.headerButton} />}>
        <Segmented label="Strength" options={pages} value={page} onChange={showPage} />
      </ScreenHeader>
      <Pager ref={pager} initialPage={index} scrollEnabled={false} style={styles.pager}>
        <WorkoutsList onCreateWorkout={() => setIsDialogOpen(true)} />
        {hasExercises && <MyExercisesTab />}
      </Pager>
      {isDialogOpen && <NewWorkoutDialog onClose={() => setIsDialogOpen(false)} onCreated={showNewWorkout} />}
    </StillView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  pager: { flex: 1 },
});
