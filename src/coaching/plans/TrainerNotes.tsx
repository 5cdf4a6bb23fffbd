/*
 * Lists the notes of a trainer under a heading, one card for each, with the author and the day
 * below the text. The order is that of the given array; nothing is sorted here.
 */
import { StyleSheet, View } from 'react-native';

import { shortDay } from '@/core/format';
import { size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';

import type { TrainerNote } from '../planRecords';

/**
 * For an empty list this gives false, which React renders as nothing, so the heading and the top
 * margin vanish too and the parent needs no check.
 */
export const TrainerNotes = ({ notes }: { notes: readonly TrainerNote[] }) =>
  notes.length > 0 && (
    <View style={styles.notes}>
      <AppText type="over" color="muted" role="heading" aria-level={2}>
        NOTES FROM YOUR TRAINER
      </AppText>
      {notes.map(({ id, content, coachUsername, createdAt }) => (
        <View key={id} style={styles.card}>
          <Icon name="note-text" size={size.iconMedium} color="muted" />
          <View style={styles.texts}>
            <AppText>{content}</AppText>
            <AppText type="caption" color="muted">
              @{coachUsername} · {shortDay(createdAt)}
            </AppText>
          </View>
        </View>
      ))}
    </View>
  );

const styles = StyleSheet.create({
  notes: { gap: space.s, marginTop: 20 },
  card: {
    flexDirection: 'row',
    gap: space.m,
    padding: space.l,
    ...surface.card,
  },
  texts: { flex: 1, gap: space.xs },
});
