/*
 * Draws one note as a card in the note's own colour, which opens the note when pressed. An unsaved
 * one is paler and says so in words. The card holds no state: the caller decides what counts as
 * unsaved.
 */
import { StyleSheet, View } from 'react-native';

import { radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import type { Note } from '../records';

interface NoteCardProps {
  note: Note;
  /** The server doesn't know yet what it says. */
  isUnsaved?: boolean;
  onOpen(note: Note): void;
}

/**
 * Without a title, the first 60 characters of the text name the card for a screen reader. An empty
 * title leaves out its line, while an empty text becomes a space, so that the card keeps the
 * height of a line.
 */
export const NoteCard = ({ note, isUnsaved, onOpen }: NoteCardProps) => (
  <Touchable
    role="button"
    aria-label={note.title || note.content.slice(0, 60)}
    onPress={() => onOpen(note)}
    style={[styles.card, { backgroundColor: note.color }, isUnsaved && styles.unsaved]}
  >
    {isUnsaved && (
      <View style={styles.state}>
        <Icon name="clock-outline" size={size.iconSmall} color="text" />
        <AppText type="caption">Not saved yet</AppText>
      </View>
    )}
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
  unsaved: { opacity: 0.6 },
  state: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  title: { fontWeight: '700' },
});
