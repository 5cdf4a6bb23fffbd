/*
 * Sums up the viewer's uploads in one row that opens the list of uploads, and renders nothing when
 * there is nothing to tell. The counts come from the job list, narrowed to what this viewer
 * started, and from the offline queue. The row also refetches the viewer's exercises whenever the
 * number of running uploads changes.
 */
import { useRouter } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';

import { countOf } from '@/core/format';
import { getActiveViewerScope } from '@/core/session/viewer';
import { size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import { useExerciseStore } from '../../store';
import { useExerciseUploads } from '../jobs';
import { useWaitingUploads } from './WaitingUploads';

/** After a day a failure has been seen, or doesn't matter any more. */
const TELL_OF_FAILURE_MS = 24 * 60 * 60 * 1000;

/**
 * Leads to the viewer's uploads that run or have failed: whoever left their screen would otherwise wait in vain for an
 * exercise that never comes.
 */
export function OpenUploads() {
  const router = useRouter();
  const own = useExerciseUploads().filter(({ startedBy }) => startedBy === getActiveViewerScope());
  // Fixed when the row mounts, so the limit doesn't move between renders. A failure 23 hours old
  // at that time stays until the next mount, one 25 hours old doesn't show.
  const [since] = useState(() => Date.now() - TELL_OF_FAILURE_MS);
  const failed = own.filter(({ status, updatedAt }) => status === 'failed' && updatedAt > since);
  const running = own.filter(({ status }) => status === 'pending' || status === 'running').length;
  const waiting = useWaitingUploads().length;
  // What has arrived is an exercise by now.
  const runningBefore = useRef(running);
  // On the first run the ref equals the count, so the fetch goes out with `isChanged` false. When
  // the count falls from 2 to 1, or rises from 0 to 1, it is true.
  useEffect(() => {
    const isChanged = runningBefore.current !== running;
    runningBefore.current = running;
    void useExerciseStore.getState().fetchMyExercises({ isChanged });
  }, [running]);
  // Has to stay below the hooks, which must run on every render. Of the three counts only the most
  // pressing is told: with 1 failed and 2 running, the row speaks of the failure alone.
  if (failed.length + running + waiting === 0) return null;
  return (
    <Touchable role="link" onPress={() => router.push('/uploads')} style={styles.row}>
      <Icon
        name={failed.length > 0 ? 'cloud-alert' : 'cloud-upload-outline'}
        size={size.iconMedium}
        color={failed.length > 0 ? 'bad' : 'accent'}
      />
      <AppText style={styles.text}>
        {failed.length > 0
          ? `${countOf(failed.length, 'video')} could not be uploaded`
          : running > 0
            ? `Uploading ${countOf(running, 'video')}`
            : `${countOf(waiting, 'video')} will go out when there is reception`}
      </AppText>
      <Icon name="chevron-right" size={size.iconMedium} color="muted" />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 56,
    margin: space.s / 2,
    paddingHorizontal: space.l,
    ...surface.card,
  },
  text: { flex: 1 },
});
