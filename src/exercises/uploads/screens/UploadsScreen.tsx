/*
 * Shows the device's uploads as one growing list, headed by the entries that still wait in the
 * offline queue. Mounting starts the upload coordinator, whose syncs update the job list that this
 * screen subscribes to. Once the job named in the route is completed, the hand-off reloads the
 * viewer's exercises and opens their section.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useIsFocused, useLocalSearchParams } from 'expo-router';

import { goBack, openSection } from '@/shell/navigation';
import { GrowingList } from '@/shell/lists/GrowingList';
import { color, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { useExerciseStore } from '../../store';
import { initializeExerciseUploads, useExerciseUploads } from '../jobs';
import { UploadCard } from '../widgets/UploadCard';
import { useWaitingUploads, WaitingUploads } from '../widgets/WaitingUploads';

/** The uploads of this device. The one named by `jobId` leads on to the exercises when it is done. */
export function UploadsScreen() {
  const { jobId } = useLocalSearchParams<{ jobId?: string }>();
  const jobs = useExerciseUploads();
  // Waiting entries sit in the list's header and not in its data, so the list counts as empty
  // while they show. This keeps "No uploads yet" from appearing below them.
  const isWaiting = useWaitingUploads().length > 0;
  // Mounting again starts nothing twice, as the call returns at once while the coordinator runs.
  // There is no cleanup, so uploads are still followed after leaving. The `void` keeps the promise
  // from being taken for a cleanup function.
  useEffect(() => void initializeExerciseUploads(), []);
  useHandOff(
    jobId,
    jobs.some(({ id, status }) => id === jobId && status === 'completed'),
  );
  return (
    <View style={styles.screen}>
      <ScreenHeader title="Uploads" onBack={() => goBack('/workouts')}>
        <AppText type="small" color="soft" style={styles.subtitle}>
          Safe to leave this screen
        </AppText>
      </ScreenHeader>
      <GrowingList
        data={jobs}
        extraData={jobId}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <View style={styles.cell}>
            <UploadCard job={item} isMarked={item.id === jobId} />
          </View>
        )}
        ListHeaderComponent={<WaitingUploads />}
        ListEmptyComponent={
          isWaiting ? null : (
            <EmptyState
              icon="cloud-upload-outline"
              title="No uploads yet"
              message="Recorded exercise videos will appear here."
            />
          )
        }
        contentContainerStyle={styles.list}
      />
    </View>
  );
}

/** Leads to the exercises once for each upload, and only from here: another screen may lie over this one. */
function useHandOff(jobId: string | undefined, isDone: boolean): void {
  const isFocused = useIsFocused();
  const handedOff = useRef(new Set<string>());
  useEffect(() => {
    // Focus is a dependency too: a job that completes under another screen is handed off when this
    // one is in front again.
    if (!jobId || !isDone || !isFocused || handedOff.current.has(jobId)) return;
    // Noted before navigating, since coming back runs the effect again with the job still
    // completed.
    handedOff.current.add(jobId);
    void useExerciseStore.getState().fetchMyExercises({ isChanged: true });
    // The time makes the parameters differ from those of an earlier hand-off.
    openSection('/workouts', { initialTab: 'exercises', t: String(Date.now()) });
  }, [jobId, isDone, isFocused]);
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  // Right below the title, which begins behind the arrow.
  subtitle: { marginTop: -space.s, paddingLeft: size.touch },
  list: { paddingTop: space.l, paddingHorizontal: space.l },
  cell: { paddingBottom: space.s },
});
