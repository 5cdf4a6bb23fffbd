/*
 * Shows the notes of one entry, for editing or only for reading, depending on `canEdit`. What is
 * typed lives in a kept form rather than in the player, so it can be restored after the player was
 * closed over it. Saving ends that draft, writes the text into the entry and then starts saving
 * the workout.
 */
import { useState } from 'react';
import { StyleSheet, TextInput } from 'react-native';

import { useTypeStyles } from '@/shell/fonts/typeface';
import { DraftNote, useForm } from '@/shell/form';
import { color, radius, space } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';
import { DialogCard } from '@/shell/widgets/layers/DialogCard';

import { SaveButtons } from '../../widgets/SaveButtons';
import { save } from '../saving';
import { usePlayer, usePlayerStore } from '../state';

const TITLE = 'Exercise Notes';
/** The server refuses longer notes, and with them whatever else was changed in the workout. */
const LONGEST = 5000;

/** What the workout says about an exercise. */
export function NotesDialog({ entryKey, onClose }: { entryKey: string; onClose(): void }) {
  const player = usePlayerStore();
  const canEdit = usePlayer((state) => state.canEdit);
  // Followed live, unlike a value copied at opening: notes that arrive while the dialog is open
  // still appear if the viewer hasn't typed. An entry that is gone counts as having empty notes.
  const before = usePlayer(({ entryOf }) => entryOf(entryKey)?.notes ?? '');
  // The entry's key doesn't outlive the player, and an exercise that was just added gets its id while the dialog is open.
  const [subject] = useState(() => player.getState().entryOf(entryKey)?.workoutExerciseId ?? entryKey);
  const kept = useForm('exerciseNotes', { text: before }, subject);
  const { text } = kept.form;
  const typeStyles = useTypeStyles();

  // Ends the draft as well, so the next opening starts from the entry's notes. Save and Cancel
  // come through here, while the card's own `onClose` doesn't finish the draft.
  const close = () => {
    kept.finish();
    onClose();
  };
  // `text` is the value of this render, so ending the draft first doesn't lose it. The entry must
  // be changed before `save`, which is handed only the player. Unchanged notes cause no request.
  const saveExerciseNotes = () => {
    close();
    if (text === before) return;
    player.getState().editValues(entryKey, { notes: text });
    void save(player);
  };

  return (
    <DialogCard title={TITLE} beside={<DraftNote of={kept} />} isChanged={text !== before} onClose={onClose}>
      <TextInput
        autoFocus={canEdit}
        multiline
        value={text}
        onChangeText={(typed) => kept.change({ text: typed })}
        editable={canEdit}
        autoCorrect={false}
        maxLength={LONGEST}
        aria-label={TITLE}
        placeholder={canEdit ? 'Write notes for this exercise...' : 'No notes for this exercise.'}
        placeholderTextColor={color.muted}
        cursorColor={color.accent}
        selectionColor={color.accent}
        style={[typeStyles.body, styles.input]}
      />
      {canEdit ? (
        <SaveButtons onCancel={close} onSave={saveExerciseNotes} />
      ) : (
        <Button label="Close" kind="quiet" size="large" stretch onPress={onClose} />
      )}
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  input: {
    minHeight: 132,
    maxHeight: 220,
    padding: space.m,
    borderWidth: 1,
    borderColor: color.outline,
    borderRadius: radius.inner,
    color: color.text,
    backgroundColor: color.card,
    textAlignVertical: 'top',
    outlineWidth: 0,
  },
});
