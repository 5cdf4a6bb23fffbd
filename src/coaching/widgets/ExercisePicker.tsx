/*
 * Shows a sheet with a search field, a choice between all exercises and one's own, and the list of
 * what was found. Text and scope are the only state kept here: both go into useSearch, which asks
 * the coaching store and hands back items along with the signs for searching, answered and failed.
 * Those signs decide what stands in place of an empty list. Tapping a row passes the whole
 * exercise to the owner, who also decides when the sheet goes away.
 */
import { useCallback, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';

import { Segmented } from '@/shell/form';
import { GrowingList } from '@/shell/lists/GrowingList';
import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { Field } from '@/shell/widgets/Field';
import { Icon } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';
import { keepsFocus } from '@/shell/widgets/press/keepsFocus';
import { Sheet } from '@/shell/widgets/layers/Sheet';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';
import { Tag } from '@/shell/widgets/signs/Tag';
import { Touchable } from '@/shell/widgets/Touchable';

import { muscleGroupIn } from '../muscleGroup';
import type { CoachingExerciseResult } from '../planRecords';
import { useCoachingStore } from '../store';
import { useSearch } from '@/shell/useSearch';

export interface ExercisePickerProps {
  visible: boolean;
  /**
   * Only a request: the sheet goes once the owner sets `visible` to false.
   */
  onClose(): void;
  /** The sheet stays open until `visible` says otherwise. */
  onSelect(exercise: CoachingExerciseResult): void;
}

/**
 * Applies to typed text alone; an empty field is searched for without a pause.
 */
const PAUSE_MS = 300;
/**
 * The values go to the store's search as they are, and `as const` makes them the type Scope. An
 * entry added here therefore becomes an option of the switch and a value that searchExercises has
 * to know.
 */
const SCOPES = [
  { value: 'all', label: 'All Exercises' },
  { value: 'mine', label: 'My Exercises' },
] as const;
type Scope = (typeof SCOPES)[number]['value'];

/** Finds one exercise for a plan or a session. Each opening starts afresh. */
export const ExercisePicker = ({ visible, ...picker }: ExercisePickerProps) =>
  visible ? <Picker {...picker} /> : null;

/**
 * Mounted only while the picker is visible, so closing it discards the text, the scope and what
 * was found. That is why nothing here resets the state by hand.
 */
function Picker({ onClose, onSelect }: Omit<ExercisePickerProps, 'visible'>) {
  const searchExercises = useCoachingStore((store) => store.searchExercises);
  const [typed, setTyped] = useState('');
  const [scope, setScope] = useState<Scope>('all');
  // Stays the same function until the scope or the store's function changes, so typing alone
  // doesn't make it look like another search. Switching from "all" to "mine" gives a new one, and
  // the same text is then looked for in the other scope.
  const search = useCallback(
    (query: string, show: (kept: readonly CoachingExerciseResult[]) => void) => searchExercises(query, scope, show),
    [searchExercises, scope],
  );
  // The empty text is a query too, not null, so the sheet has something to ask for as soon as it
  // opens. Opening it or clearing the field passes a pause of 0, while typing "sq" passes 300.
  const found = useSearch({ query: typed, search, pauseMs: typed ? PAUSE_MS : 0 });

  // The order of the cases matters. A failure is looked at first, since a failed search may also
  // be unanswered and would otherwise show skeletons with no way to try again.
  const whenEmpty = () => {
    if (found.hasFailed) {
      const retry = { label: 'Try again', onPress: found.retry };
      return <EmptyState compact icon="wifi-off" title="Could not load exercises" actions={[retry]} />;
    }
    // "No results" may be said only of the present query, so until that is answered the
    // placeholders stand here.
    if (!found.isAnswered) return <Skeletons />;
    return (
      <AppText color="soft" align="center" style={styles.nothing}>
        {scope === 'mine' ? 'No exercises yet — upload a video or try "All Exercises"' : 'No results'}
      </AppText>
    );
  };
  // The field shows its busy sign only while there are items to look at; with an empty list the
  // skeletons already say that something is coming. The clear button is there only when there is
  // text to clear.
  return (
    <Sheet hasList title="Choose Exercise" onClose={onClose}>
      <View style={styles.search}>
        <Segmented<Scope> options={SCOPES} value={scope} onChange={setScope} label="Whose exercises" />
        <Field
          isSearch
          label="Search by name or muscle group..."
          value={typed}
          onChangeText={setTyped}
          autoCorrect={false}
          autoComplete="off"
          leading={<Icon name="magnify" size={size.iconMedium} color="muted" />}
          busy={found.isSearching && found.items.length > 0}
          trailing={
            typed !== '' && (
              <IconButton
                icon="close-circle"
                label="Clear search"
                size={size.iconMedium}
                color="muted"
                onPress={() => setTyped('')}
              />
            )
          }
        />
      </View>
      <View {...keepsFocus} style={styles.list}>
        <GrowingList
          data={found.items}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => <ExerciseRow exercise={item} onPress={() => onSelect(item)} />}
          ListEmptyComponent={whenEmpty()}
        />
      </View>
    </Sheet>
  );
}

interface ExerciseRowProps {
  exercise: CoachingExerciseResult;
  onPress(): void;
}

/**
 * A missing or empty thumbnail address gives the icon instead of a picture, and an empty muscle
 * group leaves out its line rather than a gap. The two tags are independent of each other, so a
 * row can carry both, one or neither.
 */
function ExerciseRow({ exercise, onPress }: ExerciseRowProps) {
  const { name, thumbnailUrl, isOwn, isDefault } = exercise;
  const muscleGroup = muscleGroupIn(exercise.muscleGroup);
  return (
    <Touchable role="button" aria-label={name} onPress={onPress} style={styles.row}>
      <View style={styles.picture}>
        {thumbnailUrl ? (
          <Image aria-hidden source={{ uri: thumbnailUrl }} resizeMode="cover" style={styles.fill} />
        ) : (
          <Icon name="arm-flex" color="muted" />
        )}
      </View>
      <View style={styles.texts}>
        <AppText type="bodyStrong" numberOfLines={1}>
          {name}
        </AppText>
        {muscleGroup !== '' && (
          <AppText type="caption" color="muted" numberOfLines={1}>
            {muscleGroup}
          </AppText>
        )}
      </View>
      {isOwn && <Tag label="Mine" color="accent" />}
      {isDefault && <Tag label="Default" />}
      <Icon name="chevron-right" size={size.iconMedium} color="muted" />
    </Touchable>
  );
}

/**
 * Uses the row style and the picture size of the real rows, so that little moves when these
 * replace the placeholders. The six never change order, which makes the index good enough as a
 * key.
 */
const Skeletons = () => (
  <View style={styles.skeletons}>
    {[0, 1, 2, 3, 4, 5].map((index) => (
      <SkeletonPulse key={index} index={index} style={styles.row}>
        <SkeletonBlock width={size.touch} height={size.touch} radius={radius.inner} />
        <View style={styles.texts}>
          <SkeletonBlock width="60%" height={14} />
        </View>
      </SkeletonPulse>
    ))}
  </View>
);

/**
 * The `flex: 1` of `texts` takes the width left over in a row, which cuts long names to one line
 * and keeps tags and chevron at the right edge.
 */
const styles = StyleSheet.create({
  search: { gap: space.m, paddingHorizontal: space.l, paddingBottom: space.s },
  list: { flex: 1 },
  nothing: { padding: space.xl },
  skeletons: { flex: 1 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 60,
    paddingHorizontal: space.l,
  },
  picture: {
    width: size.touch,
    height: size.touch,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: radius.inner,
    backgroundColor: color.control,
  },
  fill: { width: '100%', height: '100%' },
  texts: { flex: 1, gap: 2 },
});
