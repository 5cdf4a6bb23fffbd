import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ErrorBox } from '@/shell/form';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { CenterCard } from '@/shell/widgets/CenterCard';

import { detailOf } from '../detailOf';
import type { CoachingPlan } from '../planRecords';
import { useCoachingStore } from '../store';

export interface AssignDialogProps {
  plan: CoachingPlan;
  clientId: number;
  clientName: string;
  onClose(): void;
  onAssigned(): void;
}

/** Asks before a client's plan is replaced. */
export function AssignDialog({ plan, clientId, clientName, onClose, onAssigned }: AssignDialogProps) {
  const assignPlan = useCoachingStore((store) => store.assignPlan);
  const [isAssigning, setIsAssigning] = useState(false);
  const [error, setError] = useState<string | null>(null);

  const handleConfirmAssign = async () => {
    setIsAssigning(true);
    setError(null);
    try {
      await assignPlan(plan.id, clientId);
      onAssigned();
    } catch (failure) {
      setError(detailOf(failure, 'Could not assign plan.'));
      setIsAssigning(false);
    }
  };

  return (
    <CenterCard label="Assign plan" scrim="scrim" onClose={() => !isAssigning && onClose()}>
      <View style={styles.content}>
        <AppText type="head" role="heading" align="center">
          Assign plan
        </AppText>
        <AppText color="soft" align="center">
          Assign &quot;{plan.title}&quot; to @{clientName}? Any active plan will be replaced.
        </AppText>
        <ErrorBox message={error} />
        <View style={styles.buttons}>
          <View style={styles.button}>
            <Button kind="quiet" stretch label="Cancel" disabled={isAssigning} onPress={onClose} />
          </View>
          <View style={styles.button}>
            <Button stretch label="Assign" busy={isAssigning} onPress={() => void handleConfirmAssign()} />
          </View>
        </View>
      </View>
    </CenterCard>
  );
}

const styles = StyleSheet.create({
  content: { gap: space.m, paddingTop: space.s },
  buttons: { flexDirection: 'row', gap: space.s, marginTop: space.s },
  button: { flex: 1 },
});
