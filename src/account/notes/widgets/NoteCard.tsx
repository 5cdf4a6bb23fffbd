import { StyleSheet } from 'react-native';

import { radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import type { Note } from '../records';

export const NoteCard = ({ note, onOpen }: { note: Note; onOpen(note: Note): void }) => (
  <Touchable
    role="button"
    aria-label={note.title || note.content.slice(0, 60)}
    onPress={() => onOpen(note)}
    style={[styles.card, { backgroundColor: note.color }]}
  >
    {note.title !== '' && (
      <AppText type="bodyStrong" numberOfLines={2} style={styles.title}>
        {note.title}
      </AppText>
    )}
    <AppText type="small" numberOfLines={10}>
      {note.content || ' '}
    </AppText>
  </Touchable>
);

const styles = StyleSheet.create({
  // Half of the room between two cards on each side.
  card: { gap: space.xs, margin: space.xs, padding: space.l, borderRadius: radius.card },
  title: { fontWeight: '700' },
});
