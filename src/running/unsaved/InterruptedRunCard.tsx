/*
 * Tells the runner about one interrupted run and offers to save or discard it. The text is built
 * from the request that is ready to be sent, and both buttons hand the whole run to the store.
 * Saving starts at once, while discarding first goes through a question.
 */
import { StyleSheet, View } from 'react-native';

import { formatDuration, kilometres, writeDay } from '@/core/format';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Card } from '@/shell/widgets/Card';

import { askToDiscard } from './askToDiscard';
import { useUnsavedRunsStore, type InterruptedRun } from './store';

/** A run of another day that never came to its end. */
export function InterruptedRunCard({ run }: { run: InterruptedRun }) {
  const { save, discard } = useUnsavedRunsStore.getState();
  const { date, distance_m, duration_s, run_type } = run.request;
  // Run types other than "walk" are all called a run here, and the same word goes into the
  // heading, the buttons and the question.
  const kind = run_type === 'walk' ? 'walk' : 'run';
  // Also part of the save button's name, which tells several cards on one screen apart.
  const day = writeDay(date, { weekday: 'short', month: 'short', day: 'numeric' });
  return (
    <Card>
      <View>
        <AppText type="bodyStrong" role="heading" aria-level={2}>
          {`Your ${kind} of ${day} isn't saved`}
        </AppText>
        <AppText type="small" color="soft">
          {`${kilometres(distance_m)} in ${formatDuration(duration_s)}, then it was interrupted.`}
        </AppText>
      </View>
      <View style={styles.actions}>
        <Button kind="text" label="Discard" onPress={() => askToDiscard(kind, () => void discard(run))} />
        <Button
          kind="tonal"
          label={`Save ${kind}`}
          name={`Save the ${kind} of ${day}`}
          onPress={() => void save(run)}
        />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.s },
});
