import { useRef, useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';

import { shortDay } from '@/core/format';
import { logFailure } from '@/core/logFailure';
import { ErrorBox } from '@/shell/form';
import { useTypeStyles } from '@/shell/fonts/typeface';
import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';
import { Sheet } from '@/shell/widgets/Sheet';

import { isDraft, isWorthSaving, type Note } from '../records';
import { useNotesStore } from '../store';

interface NoteEditorProps {
  note: Note;
  onClose(): void;
}

/** Every way of closing it saves. When that fails it stays open, with all that was typed. */
export function NoteEditor({ note, onClose }: NoteEditorProps) {
  const { saveNote, deleteNote } = useNotesStore();
  const typeStyles = useTypeStyles();
  const [title, setTitle] = useState(note.title);
  const [content, setContent] = useState(note.content);
  const [isBusy, setIsBusy] = useState(false);
  const [message, setMessage] = useState('');
  const body = useRef<TextInput>(null);

  /** Known before the buttons are drawn off. */
  const isUnderWay = useRef(false);
  const attempt = async (action: () => Promise<void>, failure: string) => {
    if (isUnderWay.current) return;
    isUnderWay.current = true;
    setIsBusy(true);
    setMessage('');
    try {
      await action();
      onClose();
    } catch (error) {
      logFailure(failure, error);
      setMessage(failure);
      setIsBusy(false);
      isUnderWay.current = false;
    }
  };
  const close = () => {
    const edited = { ...note, title, content };
    if (isWorthSaving(note, edited)) void attempt(() => saveNote(edited), 'Could not save note.');
    else if (!isUnderWay.current) onClose();
  };

  return (
    <Sheet
      hasList
      name={isDraft(note) ? 'New note' : 'Edit note'}
      onClose={close}
      footer={
        <View style={styles.footer}>
          <ErrorBox message={message} />
          <View style={styles.actions}>
            {!isDraft(note) && (
              <Button
                label="Delete"
                kind="danger"
                disabled={isBusy}
                onPress={() => void attempt(() => deleteNote(note), 'Could not delete note.')}
              />
            )}
            <View style={styles.room} />
            {message !== '' && <Button label="Discard" kind="quiet" onPress={onClose} />}
            <Button label="Close" busy={isBusy} onPress={close} />
          </View>
        </View>
      }
    >
      <View style={styles.note}>
        <Field
          label="Title"
          value={title}
          onChangeText={setTitle}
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
          value={content}
          onChangeText={setContent}
          multiline
          autoCorrect={false}
          autoFocus={isDraft(note)}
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
  footer: { gap: space.m },
  actions: { flexDirection: 'row', gap: space.s },
  room: { flex: 1 },
});
