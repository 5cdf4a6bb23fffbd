import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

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
  const [title, setTitle] = useState(workout.title);
  const isEmpty = title.trim() === '';

  const handleRename = async () => {
    if (isEmpty) return;
    await renameWorkout(workout.id, title);
    onClose();
  };

  return (
    <Sheet
      title="Rename workout"
      onClose={onClose}
      footer={<SaveButtons onCancel={onClose} onSave={() => void handleRename()} disabled={isEmpty} />}
    >
      <View style={styles.field}>
        <Field
          label="Workout title"
          value={title}
          onChangeText={setTitle}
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
