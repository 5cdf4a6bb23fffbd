/*
 * Offers existing exercises in a floating card while the viewer types the title of a draft. The
 * title comes from the player's titleEdit and goes to a delayed search; earlier results that still
 * fit stay visible until the new answer is there. Pressing a suggestion puts that exercise in the
 * draft's place. The card is wrapped in BesideTitle, so that using it does not count as leaving
 * the title.
 */
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';

import type { Exercise } from '@/exercises/records';
import { AdaptiveExerciseMedia } from '@/exercises/widgets/AdaptiveExerciseMedia';
import { radius, shadow, space, surface } from '@/shell/theme';
import { useSearch } from '@/shell/useSearch';
import { AppText } from '@/shell/widgets/AppText';
import { Spinner } from '@/shell/widgets/Spinner';
import { Touchable } from '@/shell/widgets/Touchable';

import { usePlayer, usePlayerStore } from '../state';
import { BesideTitle } from './BesideTitle';
import { applyExistingExercise } from './creation';
import { findMatches, isSearchable, normalizeExerciseTitleForMatch } from './matches';

const SUGGESTIONS = 6;

/** Exercises that match a draft's title, below the header, while the title is being typed. */
export function TitleSuggestions() {
  // Gives a key only if the current entry is a draft and the edit is about that same entry;
  // renaming a finished exercise brings no suggestions.
  const key = usePlayer(({ titleEdit, currentEntry }) => {
    const entry = currentEntry();
    return entry?.isDraft && titleEdit?.key === entry.key ? entry.key : null;
  });
  // Trimmed, so that a space typed at the end changes neither the query nor the list.
  const title = usePlayer(({ titleEdit }) => titleEdit?.text.trim() ?? '');
  // The key on Suggestions starts a new search state for each draft, so one draft's results never
  // show under another's title.
  return key && isSearchable(title) ? <Suggestions key={key} entryKey={key} title={title} /> : null;
}

const findSuggestions = (title: string) => findMatches(title, SUGGESTIONS);
/**
 * Both names are normalized before they are compared, and the title may stand anywhere in the
 * name: "press" keeps "Bench Press".
 */
const fits = ({ name }: Exercise, title: string) =>
  normalizeExerciseTitleForMatch(name).includes(normalizeExerciseTitleForMatch(title));

function Suggestions({ entryKey, title }: { entryKey: string; title: string }) {
  const player = usePlayerStore();
  // Until the server has answered, those it named before that still fit.
  const {
    items: exercises,
    isAnswered,
    hasFailed,
  } = useSearch({ query: title, search: findSuggestions, fits, pauseMs: 220 });
  // A failed search is not loading either, so without any results the card disappears instead of
  // showing the spinner for good.
  const isLoading = !isAnswered && !hasFailed;
  const { height } = useWindowDimensions();
  if (exercises.length === 0 && !isLoading) return null;
  // The list lets taps through while the keyboard is open; otherwise the first tap would only
  // close the keyboard. At a window height of 800 the card grows to 320 at most and scrolls beyond
  // that.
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
  <Touchable role="button" onPress={onPress} style={styles.row}>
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

/**
 * The place has no height and the card hangs out of it by absolute position; zIndex draws it over
 * what follows the header.
 */
const styles = StyleSheet.create({
  place: { height: 0, zIndex: 1 },
  card: {
    position: 'absolute',
    top: 0,
    left: space.m,
    right: space.m,
    paddingVertical: space.xs,
    ...surface.raised,
    boxShadow: shadow.floating,
    overflow: 'hidden',
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 56, paddingHorizontal: space.m },
  picture: { width: 44, height: 44, borderRadius: radius.field },
  texts: { flex: 1 },
});
