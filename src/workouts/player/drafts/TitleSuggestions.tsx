import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';

import type { Exercise } from '@/exercises/records';
import { AdaptiveExerciseMedia } from '@/exercises/widgets/AdaptiveExerciseMedia';
import { color, radius, shadow, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Spinner } from '@/shell/widgets/Spinner';
import { Touchable } from '@/shell/widgets/Touchable';

import { usePlayer, usePlayerStore } from '../state';
import { BesideTitle } from './BesideTitle';
import { applyExistingExercise } from './creation';
import { isSearchable } from './matches';
import { useTitleSuggestions } from './useTitleSuggestions';

/** Exercises that match a draft's title, below the header, while the title is being typed. */
export function TitleSuggestions() {
  const key = usePlayer(({ titleEdit, currentEntry }) => {
    const entry = currentEntry();
    return entry?.isDraft && titleEdit?.key === entry.key ? entry.key : null;
  });
  const title = usePlayer(({ titleEdit }) => titleEdit?.text.trim() ?? '');
  return key && isSearchable(title) ? <Suggestions key={key} entryKey={key} title={title} /> : null;
}

function Suggestions({ entryKey, title }: { entryKey: string; title: string }) {
  const player = usePlayerStore();
  const { exercises, isLoading } = useTitleSuggestions(title);
  const { height } = useWindowDimensions();
  if (exercises.length === 0 && !isLoading) return null;
  return (
    // Takes no room, so that the buttons below stay where they are.
    <View style={styles.place}>
      <BesideTitle entryKey={entryKey} style={[styles.card, { maxHeight: height * 0.4 }]}>
        {exercises.length > 0 ? (
          <ScrollView keyboardShouldPersistTaps="always">
            {exercises.map((exercise) => (
              <Suggestion
                key={exercise.id}
                exercise={exercise}
                onPress={() => applyExistingExercise(player, entryKey, exercise)}
              />
            ))}
          </ScrollView>
        ) : (
          <View style={styles.row}>
            <Spinner />
            <AppText color="soft">Finding matching exercises…</AppText>
          </View>
        )}
      </BesideTitle>
    </View>
  );
}

const Suggestion = ({ exercise, onPress }: { exercise: Exercise; onPress(): void }) => (
  <Touchable role="button" onPress={onPress} style={({ pressed }) => [styles.row, pressed && styles.pressed]}>
    <AdaptiveExerciseMedia
      imageSource={exercise.thumbnailSmallUrl}
      coverAspectThreshold={0.85}
      style={styles.picture}
    />
    <View style={styles.texts}>
      <AppText type="bodyStrong" numberOfLines={1}>
        {exercise.name}
      </AppText>
      <AppText type="caption" color="soft" numberOfLines={1}>
        {exercise.ownerUsername ? `@${exercise.ownerUsername} • tap to add` : 'Tap to add this exercise'}
      </AppText>
    </View>
  </Touchable>
);

const styles = StyleSheet.create({
  place: { height: 0, zIndex: 1 },
  card: {
    position: 'absolute',
    top: 0,
    left: space.m,
    right: space.m,
    paddingVertical: space.xs,
    borderRadius: radius.card,
    backgroundColor: color.raised,
    boxShadow: shadow.floating,
    overflow: 'hidden',
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 56, paddingHorizontal: space.m },
  pressed: { backgroundColor: color.control },
  picture: { width: 44, height: 44, borderRadius: radius.field },
  texts: { flex: 1 },
});
