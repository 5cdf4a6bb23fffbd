import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';

import { IconButton } from '@/shell/widgets/IconButton';
import { keepsFocus } from '@/shell/widgets/press/keepsFocus';

import type { Exercise } from '@/exercises/records';
import { renameExercise } from '@/exercises/exerciseActions';
import { titleOf } from '@/exercises/titleOf';
import { TitleField } from '@/exercises/widgets/TitleField';
import { TitleText } from '@/exercises/widgets/TitleText';
import { useStore } from '@/workouts/store';

/** The title over the film, which the owner may change. Every exercise needs one of its own, by its key. */
export function ExerciseTitle({ exercise }: { exercise: Exercise }) {
  /** Null while the title isn't edited. */
  const [text, setText] = useState<string | null>(null);
  const isEditing = text !== null;

  const save = () => {
    if (text === null) return;
    setText(null);
    const name = text.trim();
    if (name && name !== exercise.name?.trim()) {
      // Workouts show the name as well.
      void renameExercise(exercise, name, (shown) => useStore.getState().renameExercise(exercise.id, shown.name ?? ''));
    }
  };
  // The next exercise takes this one's place before the field has lost the focus.
  const saveWhenLeft = useEffectEvent(save);
  useEffect(() => () => saveWhenLeft(), []);

  return (
    <>
      {isEditing ? (
        <TitleField autoFocus value={text} onChangeText={setText} onSubmitEditing={save} onBlur={save} />
      ) : (
        <TitleText>{titleOf(exercise)}</TitleText>
      )}
      {exercise.isOwner && (
        // Otherwise the press would save the title first, and then begin to edit it again.
        <View {...keepsFocus}>
          <IconButton
            icon={isEditing ? 'check' : 'pencil'}
            label={isEditing ? 'Save title' : 'Edit title'}
            color="text"
            onPress={isEditing ? save : () => setText(exercise.name?.trim() ?? '')}
          />
        </View>
      )}
    </>
  );
}
