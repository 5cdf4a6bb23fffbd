import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { appAlert } from '@/shell/dialog/appAlert';
import { color, space } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import { useRunningStore } from '../store';

/** Takes the last change of the plan back, or turns it off. Both lead back when they are done. */
export function PlanChanges({ onDone }: { onDone(): void }) {
  const canUndo = useRunningStore((store) => store.canUndo);
  const isOn = useRunningStore((store) => store.goal?.enabled ?? false);
  const undoPlanChange = useRunningStore((store) => store.undoPlanChange);
  const disablePlan = useRunningStore((store) => store.disablePlan);
  const [isBusy, setIsBusy] = useState(false);

  const run = async (change: () => Promise<void>, failure: string) => {
    setIsBusy(true);
    try {
      await change();
      onDone();
    } catch {
      appAlert('Error', failure);
      // Only here: a tap while the screen closes would take back one more change.
      setIsBusy(false);
    }
  };
  const handleDisable = () =>
    appAlert('Stop training plan?', 'Your runs stay — only the plan turns off.', [
      { text: 'Cancel', style: 'cancel' },
      {
        text: 'Turn off',
        style: 'destructive',
        onPress: () => void run(disablePlan, 'Could not turn off the plan.'),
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
          disabled={isBusy}
          onPress={() => void run(undoPlanChange, 'Nothing to undo.')}
        />
      )}
      {isOn && (
        <Touchable role="button" disabled={isBusy} onPress={handleDisable} style={styles.off}>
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
