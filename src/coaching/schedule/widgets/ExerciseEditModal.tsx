import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { LabelledField, PrimaryButton } from '@/shell/form';
import { space } from '@/shell/theme';
import { useSaving } from '@/shell/useSaving';
import { Sheet } from '@/shell/widgets/Sheet';

import type { SessionExercise, SessionExerciseChanges } from '../../sessionRecords';
import { exerciseChangesOf, exerciseFieldsOf, type ExerciseFields } from './exerciseFields';

export interface ExerciseEditModalProps {
  exercise: SessionExercise;
  onClose(): void;
  onSave(exerciseId: string, changes: SessionExerciseChanges): Promise<void>;
}

/** Mount it only while it is open. */
export function ExerciseEditModal({ exercise, onClose, onSave }: ExerciseEditModalProps) {
  const [fields, setFields] = useState(() => exerciseFieldsOf(exercise));
  const { isSaving, save } = useSaving();
  const field = (name: keyof ExerciseFields) => ({
    value: fields[name],
    onChangeText: (text: string) => setFields((before) => ({ ...before, [name]: text })),
  });
  const whole = (name: keyof ExerciseFields) => ({
    ...field(name),
    keyboardType: 'number-pad' as const,
    onChangeText: (text: string) => field(name).onChangeText(text.replace(/\D/g, '')),
  });
  const submit = () =>
    void save(async () => {
      await onSave(exercise.id, exerciseChangesOf(fields));
      onClose();
    }, 'Could not save changes.');

  return (
    <Sheet
      title={exercise.displayName}
      onClose={onClose}
      footer={<PrimaryButton label="Save Exercise" loading={isSaving} onPress={submit} />}
    >
      <View style={styles.form}>
        <LabelledField
          label="NAME OVERRIDE (optional)"
          placeholder={exercise.exerciseName || exercise.displayName}
          {...field('name')}
        />
        <View style={styles.row}>
          <LabelledField label="SETS" maxLength={3} {...whole('sets')} />
          <LabelledField label="REPS" placeholder="—" maxLength={4} {...whole('reps')} />
          <LabelledField label="SECS" placeholder="—" maxLength={4} {...whole('seconds')} />
          <LabelledField label="REST (s)" maxLength={4} {...whole('rest')} />
        </View>
        <LabelledField label="WEIGHT (kg, optional)" keyboardType="decimal-pad" maxLength={6} {...field('weight')} />
        <LabelledField
          label="COACH NOTES"
          placeholder="e.g. Control the eccentric, pause at bottom"
          multiline
          {...field('notes')}
        />
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  form: { gap: space.l },
  row: { flexDirection: 'row', gap: space.s },
});
