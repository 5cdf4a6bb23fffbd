/*
 * Offers to undo the last change of the plan or to turn the plan off, each only while the store
 * says it applies. Both actions go through `change`, which runs the store's work, shows an alert
 * if it fails, and calls `onDone` only after success. Turning off asks for confirmation first.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { appAlert } from '@/shell/dialog/appAlert';
import { color, space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import { useRunningStore } from '../store';

/** Takes the last change of the plan back, or turns it off. Both lead back when they are done. */
export function PlanChanges({ onDone }: { onDone(): void }) {
  const canUndo = useRunningStore((store) => store.canUndo);
  // No goal at all counts as off, so the button is missing then too.
  const isOn = useRunningStore((store) => store.goal?.enabled ?? false);
  const undoPlanChange = useRunningStore((store) => store.undoPlanChange);
  const disablePlan = useRunningStore((store) => store.disablePlan);
  const { isBusy, run } = useWork({ alert: 'Error' });
  // Never set back to false: after a success the buttons stay disabled until the component is
  // mounted again.
  const [isDone, setIsDone] = useState(false);

  const change = async (work: () => Promise<void>, failure: string) => {
    // On failure the alert shows the fixed text given by the caller, whatever the error was.
    // `isDone` stays false, so the same button can be tried again.
    if (!(await run(work, () => failure))) return;
    // A tap while the screen closes would take back one more change.
    setIsDone(true);
    onDone();
  };
  const handleDisable = () =>
    appAlert('Stop training plan?', 'Your runs stay — only the plan turns off.', [
      { text: 'Cancel', style: 'cancel' },
      {
        text: 'Turn off',
        style: 'destructive',
        // The work starts from the dialog's button, so "Cancel" leaves the plan untouched.
        onPress: () => void change(disablePlan, 'Could not turn off the plan.'),
      },
    ]);

  return (
    <View style={styles.changes}>
      {canUndo && (
        <Button
          label="Undo last change"
          icon="undo"
          kind="line"
          size="large"
          stretch
          disabled={isBusy || isDone}
          onPress={() => void change(undoPlanChange, 'Nothing to undo.')}
        />
      )}
      {isOn && (
        <Touchable role="button" disabled={isBusy || isDone} onPress={handleDisable} style={styles.off}>
          <AppText type="actionMedium" color="bad">
            Turn off plan
          </AppText>
        </Touchable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  changes: { gap: space.s, marginTop: space.m },
  off: { alignItems: 'center', justifyContent: 'center', minHeight: 44, backgroundColor: color.transparent },
});
