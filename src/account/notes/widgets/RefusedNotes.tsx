/*
 * Shows a notice for each note save and each note deletion among the failed actions, saves first.
 * The two hooks read the failures by action kind, and with none of either kind nothing is drawn,
 * not even the padding.
 */
import { View } from 'react-native';

import { useFailedActions } from '@/core/queue/state';
import { space } from '@/shell/theme';
import { FailedNotice } from '@/shell/widgets/waiting/FailedNotice';

import { queueNote, queueNoteDelete, type NoteSave } from '../actions';

/**
 * A note without a title goes by the first 40 characters of its content.
 */
const nameOf = ({ words: { title, content } }: NoteSave) => title || content.slice(0, 40);

/** What the server didn't take of what somebody has written or deleted. */
export function RefusedNotes() {
  const saves = useFailedActions(queueNote.kind);
  const deletes = useFailedActions(queueNoteDelete.kind);
  // Stays below both hooks, which React needs to run in the same order on every render.
  if (saves.length + deletes.length === 0) return null;
  return (
    <View style={{ gap: space.s, padding: space.xs }}>
      {saves.map((entry) => (
        <FailedNotice key={entry.id} entry={entry} text={`“${nameOf(entry.payload as NoteSave)}” isn’t saved.`} />
      ))}
      {deletes.map((entry) => (
        <FailedNotice key={entry.id} entry={entry} text="A note couldn’t be deleted." keepLabel="Keep note" />
      ))}
    </View>
  );
}
