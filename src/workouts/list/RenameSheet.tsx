import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { DraftNote, useForm } from '@/shell/form';
import { space } from '@/shell/theme';
import { Field } from '@/shell/widgets/Field';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import type { Workout } from '../records';
import { useStore } from '../store';
import { SaveButtons } from '../widgets/SaveButtons';

export interface RenameSheetProps {
  workout: Workout;
  onClose(): void;
}

export function RenameSheet({ workout, onClose }: RenameSheetProps) {
  const renameWorkout = useStore((store) => store.renameWorkout);
  // One that was just made gets another id from the server, perhaps while its new title is being typed.
  const [subject] = useState(workout.id);
  const kept = useForm('workoutTitle', { title: workout.title }, subject);
  const { title } = kept.form;
  const isEmpty = title.trim() === '';

  const handleRename = async () => {
    if (isEmpty) return;
    await renameWorkout(workout.id, title);
    close();
  };
  const close = () => {
    kept.finish();
    onClose();
  };

  return (
    <Sheet
      title="Rename workout"
      beside={<DraftNote of={kept} />}
      onClose={onClose}
      footer={<SaveButtons onCancel={close} onSave={() => void handleRename()} disabled={isEmpty} />}
    >
      <View style={styles.field}>
        <Field
          label="Workout title"
          value={title}
          onChangeText={(typed) => kept.change({ title: typed })}
          autoFocus
          selectTextOnFocus
          returnKeyType="done"
          submitBehavior="submit"
          onSubmitEditing={() => void handleRename()}
        />
      </View>
    </Sheet>
  );
}

// The field's label stands on its outline, and a sheet cuts off what goes beyond its content.
const styles = StyleSheet.create({ field: { paddingTop: space.s } });
