import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { writeDay } from '@/core/format';
import { appAlert } from '@/shell/dialog/appAlert';
import { openSection } from '@/shell/navigation';
import { planDayColor, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Sheet } from '@/shell/widgets/Sheet';

import type { StrengthDay } from '../../plan';
import { useStrengthStore } from './strengthStore';

export interface StrengthDaySheetProps {
  strength: StrengthDay;
  onClose(): void;
}

/** What an optional strength day is made of, and the way to train it. */
export function StrengthDaySheet({ strength, onClose }: StrengthDaySheetProps) {
  const addStrengthWorkout = useStrengthStore((store) => store.addStrengthWorkout);
  const [isAdding, setIsAdding] = useState(false);
  const add = async () => {
    setIsAdding(true);
    try {
      await addStrengthWorkout(strength.day);
      onClose();
      openSection('/workouts', { initialTab: 'workouts', t: String(Date.now()) });
    } catch {
      setIsAdding(false);
      appAlert('Error', 'Could not add the workout.');
    }
  };
  return (
    <Sheet
      title={strength.title}
      onClose={onClose}
      footer={
        <Button
          label={isAdding ? 'Adding…' : 'Add to my Workouts'}
          size="large"
          stretch
          disabled={isAdding}
          onPress={() => void add()}
        />
      }
    >
      <View style={styles.content}>
        <AppText color="soft">
          {`${writeDay(strength.day, { weekday: 'long' })} · ~${strength.durationMin} min · optional`}
        </AppText>
        {strength.exercises.map(({ name, sets, reps }, index) => (
          <View key={index} style={styles.exercise}>
            <AppText type="bodyStrong" style={styles.name}>
              {name}
            </AppText>
            <AppText type="figureS" color={planDayColor.strengthText}>{`${sets} × ${reps}`}</AppText>
          </View>
        ))}
        <AppText type="small" color="muted">
          Strength work makes runners faster and harder to injure — but it's optional, and it never replaces a run.
          Prefer your own program? Turn strength days off when editing your plan.
        </AppText>
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: space.m },
  exercise: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 32 },
  name: { flex: 1 },
});
