import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Chip } from '@/shell/form/Chip';
import { ErrorBox } from '@/shell/form/ErrorBox';
import { Field } from '@/shell/widgets/Field';
import { Icon } from '@/shell/widgets/Icon';
import { Sheet } from '@/shell/widgets/layers/Sheet';
import { Spinner } from '@/shell/widgets/Spinner';
import { Touchable } from '@/shell/widgets/Touchable';
import { useSearch } from '@/shell/useSearch';
import { useWork } from '@/shell/useWork';

import type { Workout } from '../records';
import { useStore } from '../store';
import { SaveButtons } from '../widgets/SaveButtons';

export interface MentionsSheetProps {
  workout: Workout;
  onClose(): void;
}

const MOST_RESULTS = 8;
const PAUSE_MS = 250;

/** Who is mentioned in a workout finds it in their own list. */
export function MentionsSheet({ workout, onClose }: MentionsSheetProps) {
  const { findPeople, mentionInWorkout } = useStore.getState();
  const [before] = useState(workout.mentionedUsernames ?? []);
  const [mentioned, setMentioned] = useState(before);
  const [query, setQuery] = useState('');
  const words = query.trim();
  const found = useSearch({ query: words || null, search: findPeople, pauseMs: PAUSE_MS });
  const { isBusy, problem, run } = useWork();

  const toggleMention = (username: string) =>
    setMentioned((names) =>
      names.includes(username) ? names.filter((name) => name !== username) : [...names, username],
    );

  const save = async () => {
    if (await run(() => mentionInWorkout(workout.id, mentioned, before), 'Failed to update mentions.')) onClose();
  };

  return (
    <Sheet
      title="Mention profiles"
      onClose={onClose}
      footer={
        <>
          {problem !== '' && (
            <View style={styles.error}>
              <ErrorBox message={problem} />
            </View>
          )}
          <SaveButtons onCancel={onClose} onSave={() => void save()} busy={isBusy} />
        </>
      }
    >
      <View style={styles.search}>
        <Field
          label="Search username…"
          value={query}
          onChangeText={setQuery}
          leading={<Icon name="magnify" size={size.iconMedium} color="muted" />}
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
        />
      </View>
      {mentioned.length > 0 && (
        <View style={styles.chips}>
          {mentioned.map((username) => (
            <Chip key={username} label={`@${username} ✕`} selected={false} onPress={() => toggleMention(username)} />
          ))}
        </View>
      )}
      <View style={styles.results}>
        {found.isSearching && found.items.length === 0 && (
          <View style={styles.searching}>
            <Spinner />
          </View>
        )}
        {(found.hasFailed || (found.isAnswered && found.items.length === 0)) && (
          <AppText color="muted" align="center" style={styles.searching}>
            {found.hasFailed ? "People can't be searched right now." : `Nobody is called “${words}”.`}
          </AppText>
        )}
        {found.items.slice(0, MOST_RESULTS).map(({ id, username }) => (
          <FoundUserRow
            key={id}
            username={username}
            isMentioned={mentioned.includes(username)}
            onPress={() => toggleMention(username)}
          />
        ))}
      </View>
    </Sheet>
  );
}

interface FoundUserRowProps {
  username: string;
  isMentioned: boolean;
  onPress(): void;
}

const FoundUserRow = ({ username, isMentioned, onPress }: FoundUserRowProps) => (
  <Touchable role="checkbox" aria-checked={isMentioned} onPress={onPress} style={styles.row}>
    <AppText type="bodyStrong" numberOfLines={1} style={styles.name}>
      @{username}
    </AppText>
    <View aria-hidden style={[styles.mark, isMentioned && styles.marked]}>
      {isMentioned && (
        <AppText type="actionSmall" color="onAccent">
          ✓
        </AppText>
      )}
    </View>
  </Touchable>
);

const styles = StyleSheet.create({
  // The field's label stands on its outline, and a sheet cuts off what goes beyond its content.
  search: { paddingTop: space.s },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s, marginTop: space.m },
  // The sheet keeps its height while results come and go.
  results: { minHeight: 3 * size.buttonLarge, marginTop: space.s },
  searching: { alignItems: 'center', paddingVertical: space.l },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: size.buttonLarge },
  name: { flex: 1 },
  mark: {
    width: size.iconLarge,
    height: size.iconLarge,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: color.faint,
    borderRadius: radius.pill,
  },
  marked: { borderColor: color.accent, backgroundColor: color.accent },
  error: { marginBottom: space.m },
});
