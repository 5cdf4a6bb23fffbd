/*
 * Draws one search field over two lists, people and exercises, and lets the segmented control or a
 * fling choose between them. Words, tab and results live in a store that belongs to this one
 * screen; typing, submitting and changing tabs are passed on to it. Both lists share the same
 * element for the case that they are empty, and NothingFound decides what that shows.
 */
import { useCallback, useRef, useState } from 'react';
import { Keyboard, StyleSheet, type TextInput } from 'react-native';
import { useFocusEffect, useRouter, useSegments } from 'expo-router';

import { useNavPrefsStore } from '@/core/navPrefs/store';
import type { Exercise } from '@/exercises/records';
import { ExerciseCard } from '@/exercises/widgets/ExerciseCard';
import { ExerciseGridSkeleton } from '@/exercises/widgets/ExerciseGridSkeleton';
import { PosterGrid } from '@/exercises/widgets/PosterGrid';
import { Segmented } from '@/shell/form/Segmented';
import { goBack } from '@/shell/navigation';
import { FlingArea } from '@/shell/gestures/FlingArea';
import { color } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { SearchField } from '@/shell/widgets/fields/SearchField';

import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';
import { PeopleList } from '../../profiles/widgets/PeopleList';
import { PeopleSkeleton } from '../../profiles/widgets/PeopleSkeleton';
import { createExplore, type ExploreTab } from '../store';

/**
 * In the order of the fling: direction 1 leads to the second tab, any other direction to the
 * first.
 */
const tabs = [
  { value: 'users', label: 'People' },
  { value: 'exercises', label: 'Exercises' },
] as const;

/** Finds people to follow and exercises to try. */
export function ExploreScreen() {
  const router = useRouter();
  // The function is handed over, not called: React calls it for the first render and keeps the
  // hook it returns. A screen opened anew therefore starts with an empty search.
  const [useExplore] = useState(createExplore);
  const explore = useExplore();
  const { query, tab, exercises, searching, hasFailed, type, search, showTab } = explore;
  const isSection = useSegments()[0] === '(tabs)';
  // Being listed among the tabs is not enough, as the route can also be opened outside the
  // '(tabs)' section. There this is false, so the header gets its back button and the field is
  // focused.
  const isInTabBar = useNavPrefsStore((store) => store.tabs.includes('explore')) && isSection;
  const field = useRef<TextInput>(null);
  // Whoever came by a search button came to type.
  useFocusEffect(
    useCallback(() => {
      // The query is read at the moment of focus. As a dependency it would run this effect again
      // with every letter, and emptying the field would focus it anew.
      if (!isInTabBar && useExplore.getState().query === '') field.current?.focus();
    }, [isInTabBar, useExplore]),
  );
  // A search that was lost goes out again with the connection.
  useLoadWhenShown(useCallback(() => useExplore.getState().hasFailed && void search(), [useExplore, search]));

  // The player gets just the id as a route parameter, not the exercise itself.
  const play = useCallback(
    ({ id }: Exercise) => {
      Keyboard.dismiss();
      router.push({ pathname: '/player/single', params: { exerciseId: id } });
    },
    [router],
  );
  // Retrying goes through `search`, so it asks again with the words and the tab of that moment.
  const empty = <NothingFound {...{ query, tab, searching, hasFailed }} onRetry={() => void search()} />;
  return (
    <FlingArea style={styles.screen} onFling={(direction) => showTab(direction === 1 ? 'exercises' : 'users')}>
      <ScreenHeader title="Explore" onBack={isInTabBar ? undefined : () => goBack('/(tabs)/home')} backLabel="Go back">
        <SearchField
          ref={field}
          label={tab === 'users' ? 'Search for people…' : 'Search for exercises…'}
          text={query}
          onType={type}
          onSubmitEditing={() => void search()}
          isSearching={searching}
        />
        <Segmented<ExploreTab> label="Explore" options={tabs} value={tab} onChange={showTab} />
      </ScreenHeader>
      {tab === 'users' ? (
        <PeopleList {...explore} avatarSize={46} empty={empty} />
      ) : (
        <PosterGrid
          data={exercises}
          keyExtractor={({ id }) => id}
          renderPoster={(exercise) => <ExerciseCard exercise={exercise} onPress={play} />}
          ListEmptyComponent={empty}
        />
      )}
    </FlingArea>
  );
}

interface NothingFoundProps {
  query: string;
  tab: ExploreTab;
  searching: boolean;
  hasFailed: boolean;
  onRetry(): void;
}

/**
 * The order of the checks matters. A query of spaces counts as none, so it comes first.
 * `searching` comes before `hasFailed` because the store leaves `hasFailed` set until the next
 * answer: after a failure, typing on must show the skeleton, not the old error.
 */
function NothingFound({ query, tab, searching, hasFailed, onRetry }: NothingFoundProps) {
  if (!query.trim()) return <EmptyState icon="magnify" title="Search for people or exercises" />;
  if (searching) return tab === 'users' ? <PeopleSkeleton /> : <ExerciseGridSkeleton />;
  if (hasFailed) return <NotLoaded what="The results" onRetry={onRetry} />;
  return <EmptyState icon="emoticon-sad-outline" title={`No results for "${query}"`} />;
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: color.ground } });
