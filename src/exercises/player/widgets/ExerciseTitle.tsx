import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';

import { useTypeStyles } from '@/shell/fonts/typeface';
import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton } from '@/shell/widgets/IconButton';

import type { Exercise } from '../../records';
import { renameExercise } from '../exerciseActions';
import { titleOf } from '../titleOf';

/** The title over the film, which the owner may change. Every exercise needs one of its own, by its key. */
export function ExerciseTitle({ exercise }: { exercise: Exercise }) {
  const typeStyles = useTypeStyles();
  /** Null while the title isn't edited. */
  const [text, setText] = useState<string | null>(null);
  const isEditing = text !== null;

  const save = () => {
    if (text === null) return;
    setText(null);
    const name = text.trim();
    if (name && name !== exercise.name?.trim()) void renameExercise(exercise, name);
  };
  // The next exercise takes this one's place before the field has lost the focus.
  const saveWhenLeft = useEffectEvent(save);
  useEffect(() => () => saveWhenLeft(), []);

  // Pressing the button takes the focus from the field, which saves: by then it would begin to edit again.
  const wasEditing = useRef(false);
  const press = () => {
    if (isEditing) save();
    else if (!wasEditing.current) setText(exercise.name?.trim() ?? '');
    wasEditing.current = false;
  };

  return (
    <>
      {isEditing ? (
        <TextInput
          autoFocus
          value={text}
          onChangeText={setText}
          onSubmitEditing={save}
          onBlur={save}
          placeholder="Exercise title"
          aria-label="Exercise title"
          returnKeyType="done"
          maxLength={200}
          placeholderTextColor={color.soft}
          cursorColor={color.accent}
          selectionColor={color.accent}
          style={[typeStyles.head, styles.title, styles.input]}
        />
      ) : (
        <AppText type="head" role="heading" numberOfLines={1} style={[styles.title, styles.text]}>
          {titleOf(exercise)}
        </AppText>
      )}
      {exercise.isOwner && (
        <View
          onStartShouldSetResponderCapture={() => {
            wasEditing.current = isEditing;
            return false;
          }}
        >
          <IconButton
            icon={isEditing ? 'check' : 'pencil'}
            label={isEditing ? 'Save title' : 'Edit title'}
            color="text"
            onPress={press}
          />
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  title: { flex: 1, minWidth: 0, height: size.touch, lineHeight: size.touch },
  text: { textShadowColor: color.ground, textShadowOffset: { width: 0, height: 1 }, textShadowRadius: 4 },
  input: {
    paddingHorizontal: space.m,
    borderRadius: radius.field,
    color: color.text,
    backgroundColor: color.smoke,
    outlineWidth: 0,
  },
});
