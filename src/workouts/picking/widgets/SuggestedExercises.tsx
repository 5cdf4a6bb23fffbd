/*
 * Puts a search field above a grid of suggested exercises. `useSuggestions` holds the text and
 * decides between title and search; this component passes the field's events to it and its results
 * to `ExerciseGrid`. Ticking goes through the grid to the workout store, so changing the search
 * doesn't touch what is picked.
 */
import { StyleSheet, View } from 'react-native';

import { exerciseThumbnailMediumUrl } from '@/exercises/media';
import { size, space } from '@/shell/theme';
import { Field } from '@/shell/widgets/Field';
import { Icon } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';
import { keepsFocus } from '@/shell/widgets/press/keepsFocus';

import { ADD_EXERCISE_SEARCH_MIN_LENGTH } from '../suggestionQuery';
import { useSuggestions } from '../useSuggestions';
import { ExerciseGrid } from './ExerciseGrid';

/** What fits the title of an exercise, or a search. */
export function SuggestedExercises({ suggestedTitle }: { suggestedTitle: string }) {
  // `state` keeps `isLoading`, `hasFailed` and `retry`, which only the grid needs.
  const { typed, type, search, isSearching, query, source, exercises, ...state } = useSuggestions(suggestedTitle);

  const message = () => {
    // Names the search that was applied, not the text in the field, which may be further on
    // already.
    if (source === 'search') return `No exercises found for "${query}".`;
    // The title "Row" is long enough to have been asked for, so nothing fits it. With "" or "R" no
    // request was made, and the viewer is told how to get suggestions.
    if (query.length >= ADD_EXERCISE_SEARCH_MIN_LENGTH) return 'No suggested exercises found.';
    return 'Set a title on the exercise card or search above to see suggestions.';
  };
  // Submitting searches without the pause and leaves the field focused. The clear button goes
  // through `type` like any other input, which also drops a pending search and brings the title's
  // suggestions back.
  return (
    <>
      <View style={styles.search}>
        <Field
          isSearch
          label="Search suggested exercises…"
          aria-label="Search suggested exercises"
          value={typed}
          onChangeText={type}
          onSubmitEditing={search}
          submitBehavior="submit"
          returnKeyType="search"
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
          leading={<Icon name="magnify" size={size.iconMedium} color="muted" />}
          busy={isSearching}
          trailing={
            typed !== '' && (
              <IconButton
                icon="close-circle"
                label="Clear exercise search"
                size={size.iconMedium}
                color="muted"
                onPress={() => type('')}
              />
            )
          }
        />
      </View>
      <View {...keepsFocus} style={styles.found}>
        <ExerciseGrid
          data={exercises}
          pictureOf={exerciseThumbnailMediumUrl}
          isLoading={state.isLoading}
          hasFailed={state.hasFailed}
          what="Suggestions"
          onRetry={state.retry}
          message={message()}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  found: { flex: 1 },
  search: { paddingTop: space.m, paddingHorizontal: space.l },
});
