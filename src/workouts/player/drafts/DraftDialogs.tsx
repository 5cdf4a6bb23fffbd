/*
 * Shows the two questions that come with adding an exercise: how to add one, and whether to take
 * an existing one instead of a duplicate. The first depends on the player's open dialog, the
 * second on the match that persistDraftFromTitle leaves in the state under "existing". Either
 * answer to the second goes back to the draft's key, where the draft becomes the existing exercise
 * or a new one.
 */
import { StyleSheet, View } from 'react-native';
import { useIsFocused } from 'expo-router/react-navigation';

import type { Exercise } from '@/exercises/records';
import { AdaptiveExerciseMedia } from '@/exercises/widgets/AdaptiveExerciseMedia';
import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { UNKNOWN_TITLE, useCurrentExercise } from '../currentExercise';
import { openExercisePicker } from '../picker';
import { usePlayer, usePlayerStore, type Player } from '../state';
import { ChoiceDialog } from '../../widgets/ChoiceDialog';
import { applyExistingExercise } from './creation';
import { persistDraftFromTitle } from './draftTitles';
import { editTitle } from './titles';

/** "Add Exercise" and "Exercise already exists". */
export function DraftDialogs() {
  const dialog = usePlayer((player) => player.dialog);
  // A match counts only while its entry is still a draft. Once the draft has been replaced this
  // gives null, so the question goes away without anybody resetting "existing".
  const existing = usePlayer((player) =>
    player.existing && player.entryOf(player.existing.key)?.isDraft ? player.existing : null,
  );
  const isTyping = usePlayer((player) => player.titleEdit !== null);
  const isFocused = useIsFocused();
  if (dialog?.name === 'addExercise') return <AddExercise />;
  // The question can come while something else is being done, and waits for its end.
  const isAsked = existing && !dialog && !isTyping && isFocused;
  // Four things must hold: there is a match, no dialog is open, no title is being edited and the
  // screen has the focus. The match stays in the state meanwhile, so the question appears as soon
  // as the last obstacle is gone.
  return isAsked && <ExistingExercise entryKey={existing.key} title={existing.title} exercise={existing.exercise} />;
}

/** Adds an exercise without a name, which is asked for at once. */
function addDraftExerciseCard(player: Player): void {
  // The key has to come from the new entry itself, since titleEdit tells by key which title is
  // being edited.
  editTitle(player, player.getState().addDraft().key);
}

function AddExercise() {
  const player = usePlayerStore();
  const current = useCurrentExercise();
  const { closeDialog } = player.getState();
  // True for a current exercise that has a known title but no media; the picker is told so along
  // with the exercise.
  const isReplaced = Boolean(current.entry) && !current.hasMedia && current.title !== UNKNOWN_TITLE;
  return (
    <ChoiceDialog
      title="Add Exercise"
      text="Do you want to add a new empty exercise or open the exercise picker?"
      onClose={closeDialog}
      choices={[
        {
          label: 'New Exercise',
          onPress: () => addDraftExerciseCard(player),
        },
        {
          label: 'Open Exercise Picker',
          onPress: () => openExercisePicker(player, current, isReplaced),
        },
      ]}
    />
  );
}

interface ExistingExerciseProps {
  entryKey: string;
  /** What the viewer has typed. */
  title: string;
  exercise: Exercise;
}

/**
 * Closing it without a choice only clears the match: the entry stays a draft with its title.
 */
function ExistingExercise({ entryKey, title, exercise }: ExistingExerciseProps) {
  const player = usePlayerStore();
  return (
    <ChoiceDialog
      title="Exercise already exists"
      text={`“${title}” matches an exercise you can already use. Add the existing one instead of creating a duplicate?`}
      onClose={() => player.getState().set({ existing: null })}
      choices={[
        {
          label: 'Add Existing Exercise',
          onPress: () => applyExistingExercise(player, entryKey, exercise),
        },
        {
          label: 'Create New Anyway',
          // Without skipping the check, the same title would find the same exercise and bring this
          // question back.
          onPress: () => void persistDraftFromTitle(player, entryKey, { skipDuplicateCheck: true }),
        },
      ]}
    >
      <View style={styles.card}>
        <AdaptiveExerciseMedia
          imageSource={exercise.previewGifUrl ?? exercise.thumbnailUrl}
          coverAspectThreshold={0.85}
          style={styles.picture}
        />
        <View style={styles.texts}>
          <AppText type="bodyStrong" numberOfLines={2}>
            {exercise.name || title}
          </AppText>
          <AppText type="caption" color="soft">
            Existing exercise • GIF preview
          </AppText>
        </View>
      </View>
    </ChoiceDialog>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.s,
    borderRadius: radius.inner,
    backgroundColor: color.control,
  },
  picture: { width: 72, height: 96, borderRadius: radius.field },
  texts: { flex: 1, gap: space.xs },
});
