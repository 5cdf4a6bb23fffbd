/*
 * Edits one note in a sheet. What is typed goes into a form kept under the note's id, not into the
 * store. Closing compares that form with the words from before the typing and hands a real change
 * to saveNote. Saving and deleting end in the same step, which lets go of the form and closes the
 * sheet only once the work has succeeded.
 */
import { useRef } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';

import { shortDay } from '@/core/format';
import { appAlert } from '@/shell/dialog/appAlert';
import { DraftNote, useForm } from '@/shell/form';
import { useTypeStyles } from '@/shell/fonts/typeface';
import { color, space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import { isNew, isWorthSaving, type Note, type NoteEdits } from '../records';
import { useNotesStore } from '../store';

interface NoteEditorProps {
  note: Note;
  onClose(): void;
}

/** Every way of closing it saves, now or when the server can be reached. */
export function NoteEditor({ note, onClose }: NoteEditorProps) {
  const { saveNote, deleteNote } = useNotesStore();
  const typeStyles = useTypeStyles();
  const { title, content, color: own } = note;
  // `before` is kept beside the typed words because the `note` prop can change while somebody
  // types. Saving needs the words from which they began, to tell their change from another
  // device's.
  const kept = useForm('note', { title, content, color: own, before: { title, content } }, note.id);
  const { form, finish: letGo } = kept;
  // All of it: a draft has no other place for its colour, nor a note that another device deletes for its title.
  const change = (typed: NoteEdits) => kept.change((now) => ({ ...now, ...typed }));
  const { isBusy, run } = useWork({ alert: 'Not saved' });
  const body = useRef<TextInput>(null);

  // Without work it lets go and closes at once, which is what an unchanged note needs.
  const closeAfter = async (work?: () => Promise<void>) => {
    // A falsy result leaves the sheet open and the form kept, so the typed words aren't lost.
    // Letting go any earlier would drop them.
    if (work && !(await run(work))) return;
    letGo();
    onClose();
  };
  const close = () => {
    // Takes `before` out, so that it doesn't end up as a field of the edited note.
    const { before, ...typed } = form;
    const edited = { ...note, ...typed };
    // Compares with the words from before, not with the note as it is now. If "Cones" was opened
    // and another device has since made it "Cups", an untouched form still says "Cones", equals
    // `before`, and nothing is saved over "Cups".
    const isChanged = isWorthSaving({ ...note, ...before }, edited);
    void closeAfter(isChanged ? () => saveNote(edited, before) : undefined);
  };
  // Nothing happens until Delete is pressed. It then goes through closeAfter without saving, so
  // typed words are dropped along with the note.
  const askToDelete = () =>
    appAlert('Delete note', note.title ? `Remove "${note.title}"?` : 'Remove this note?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Delete', style: 'destructive', onPress: () => void closeAfter(() => deleteNote(note)) },
    ]);

  // The sheet's own way of closing and the Close button share one handler, so neither can skip the
  // save.
  return (
    <Sheet
      hasList
      name={isNew(note) ? 'New note' : 'Edit note'}
      onClose={close}
      footer={
        <View style={styles.actions}>
          {!isNew(note) && <Button label="Delete" kind="danger" disabled={isBusy} onPress={askToDelete} />}
          <View style={styles.room}>
            <DraftNote of={kept} />
          </View>
          <Button label="Close" busy={isBusy} onPress={close} />
        </View>
      }
    >
      <View style={styles.note}>
        <Field
          label="Title"
          value={form.title}
          onChangeText={(typed) => change({ title: typed })}
          autoCorrect={false}
          returnKeyType="next"
          submitBehavior="submit"
          onSubmitEditing={() => body.current?.focus()}
        />
        <TextInput
          ref={body}
          aria-label="Note"
          placeholder="Write your note..."
          placeholderTextColor={color.muted}
          cursorColor={color.accent}
          selectionColor={color.accent}
          value={form.content}
          onChangeText={(typed) => change({ content: typed })}
          multiline
          autoCorrect={false}
          autoFocus={isNew(note)}
          style={[typeStyles.body, styles.body]}
        />
        {note.updatedAt !== '' && (
          <AppText type="caption" color="muted">
            {`Edited ${shortDay(note.updatedAt)}`}
          </AppText>
        )}
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  note: { flex: 1, gap: space.m, paddingHorizontal: space.l },
  body: { flex: 1, padding: space.xs, color: color.text, textAlignVertical: 'top', outlineWidth: 0 },
  actions: { flexDirection: 'row', gap: space.s },
  room: { flex: 1, alignItems: 'flex-end', paddingHorizontal: space.s },
});
