/*
 * Loads the earlier records of the exercise the player stands on and lists them as cards in a
 * sheet. The effect asks for them by exercise and workout, and runs again when either changes or
 * the viewer retries. What it delivers lands in `items`, which together with `hasFailed` decides
 * between placeholders, an error with a retry, an empty message and the cards. Each card gets its
 * text ready-made from the helpers in `history`.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { logFailure } from '@/core/logFailure';
import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { Sheet } from '@/shell/widgets/layers/Sheet';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

import { useCurrentExercise } from '../currentExercise';
import { usePlayer } from '../state';
import { historyDay, historyLines, loadHistory, type ExerciseHistoryItem } from './history';

/** What the viewer did of the current exercise before. */
export function HistoryDialog({ onClose }: { onClose(): void }) {
  const { entry, title } = useCurrentExercise();
  const workoutId = usePlayer((player) => player.workoutId);
  const exerciseId = entry?.exerciseId;
  // Null means nothing has been delivered yet, and an empty list means the exercise has no
  // records. The two are drawn differently, so don't start with an empty list.
  const [items, setItems] = useState<ExerciseHistoryItem[] | null>(null);
  // Looked at only while `items` is null: a failure that comes after a delivery leaves the records
  // on screen.
  const [hasFailed, setHasFailed] = useState(false);
  const [attempt, setAttempt] = useState(0);

  useEffect(() => {
    // Belongs to this one run of the effect. The cleanup turns it off, so an answer for an
    // exercise that is no longer current, or for a closed sheet, is dropped.
    let isShown = true;
    if (exerciseId) {
      loadHistory(exerciseId, workoutId, (loaded) => isShown && setItems(loaded)).catch((error: unknown) => {
        logFailure('Failed to fetch history', error);
        if (isShown) setHasFailed(true);
      });
    }
    return () => {
      isShown = false;
    };
  }, [exerciseId, workoutId, attempt]);

  // Clearing the failure brings the placeholders back, and the new number, which is used for
  // nothing else, makes the effect run again.
  const retry = () => {
    setHasFailed(false);
    setAttempt(attempt + 1);
  };
  return (
    <Sheet
      title={`History: ${title}`}
      onClose={onClose}
      footer={<Button label="Close" kind="quiet" size="large" stretch onPress={onClose} />}
    >
      <View style={styles.list}>
        {items?.map((item, index) => (
          <HistoryCard key={index} item={item} />
        ))}
        {items?.length === 0 && <AppText color="soft">No previous records found.</AppText>}
        {!items &&
          (hasFailed ? (
            <EmptyState
              compact
              icon="wifi-off"
              title="The history could not be loaded"
              actions={[{ label: 'Try again', onPress: retry }]}
            />
          ) : (
            [0, 1].map((index) => (
              <SkeletonPulse key={index} index={index}>
                <SkeletonBlock width="100%" height={132} radius={radius.inner} />
              </SkeletonPulse>
            ))
          ))}
      </View>
    </Sheet>
  );
}

function HistoryCard({ item }: { item: ExerciseHistoryItem }) {
  const { sets, total } = historyLines(item);
  return (
    <View style={styles.card}>
      <AppText type="bodyStrong" numberOfLines={1}>
        {item.workoutTitle}
      </AppText>
      <AppText type="caption" color="soft" style={styles.day}>
        {historyDay(item)}
      </AppText>
      {sets.map((line) => (
        <AppText key={line}>{line}</AppText>
      ))}
      <AppText type="small" color="soft">
        {total}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: space.s },
  card: { padding: space.l, borderRadius: radius.inner, backgroundColor: color.control },
  day: { marginBottom: space.s },
});
