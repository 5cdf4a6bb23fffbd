import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { FormInput, PrimaryButton } from '@/shell/form';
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
        <FormInput
          label="NAME OVERRIDE (optional)"
          placeholder={exercise.exerciseName || exercise.displayName}
          {...field('name')}
        />
        <View style={styles.row}>
          <FormInput label="SETS" maxLength={3} {...whole('sets')} />
          <FormInput label="REPS" placeholder="—" maxLength={4} {...whole('reps')} />
          <FormInput label="SECS" placeholder="—" maxLength={4} {...whole('seconds')} />
          <FormInput label="REST (s)" maxLength={4} {...whole('rest')} />
        </View>
        <FormInput label="WEIGHT (kg, optional)" keyboardType="decimal-pad" maxLength={6} {...field('weight')} />
        <FormInput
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
  // A field's label stands on its outline, and a sheet cuts off what goes beyond its content.
  form: { gap: space.l, paddingTop: space.s },
  row: { flexDirection: 'row', gap: space.s },
});
