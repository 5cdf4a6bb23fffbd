/*
 * Chooses and draws the sheet for one workout: renaming, mentions, or otherwise the menu of
 * actions. The workout is looked up in the store on each change rather than passed in, so the
 * sheet follows it through edits and through the change of its id. The menu does nothing itself;
 * its entries call the actions handed in, with the workout as it is at that moment.
 */
import { ActionsSheet, type SheetAction } from '@/shell/widgets/layers/ActionsSheet';
import { useStore } from '../store';
import { isServerId } from '../sync/requests';
import { MentionsSheet } from './MentionsSheet';
import { RenameSheet } from './RenameSheet';
import { inferredWorkoutTitle } from './titles';
import type { ListActions, OpenSheet } from './useCardActions';

export interface WorkoutSheetsProps extends OpenSheet {
  actions: ListActions;
  copyingId: string | null;
  onClose(): void;
}

/** The sheet that is open for one workout of the list. */
export function WorkoutSheets({ kind, workoutId, actions, copyingId, onClose }: WorkoutSheetsProps) {
  // One that was just made gets another id from the server, perhaps while its new title is being typed.
  const serverId = useStore((store) => store.serverIds[workoutId] ?? workoutId);
  // Must be looked up by the translated id: if '12' has replaced a temporary id, the list no
  // longer holds the workoutId the sheet was opened with.
  const workout = useStore((store) => store.workouts.find(({ id }) => id === serverId));
  const items = useStore((store) => store.workoutExercisesById[serverId]);
  // The workout may leave the store while its sheet is open. This has to stay below the hooks,
  // which must run on every render.
  if (!workout) return null;
  if (kind === 'rename') return <RenameSheet workout={workout} onClose={onClose} />;
  if (kind === 'mentions') return <MentionsSheet workout={workout} onClose={onClose} />;

  // An unknown owner counts as somebody else, so the entries for editing stay hidden.
  const isOwn = workout.isOwner === true;
  const isCopying = workoutId === copyingId;
  const own: SheetAction[] = [
    { label: 'Add exercises', icon: 'plus', onPress: () => actions.addExercises(workout) },
    { label: 'Remove exercises', icon: 'minus', onPress: () => actions.removeExercises(workout) },
    { label: 'Rename', icon: 'pencil-outline', onPress: () => actions.rename(workout) },
    { label: 'Mention profiles', icon: 'at', onPress: () => actions.mention(workout) },
  ];
  return (
    <ActionsSheet
      title={inferredWorkoutTitle(workout, items)}
      onClose={onClose}
      actions={[
        ...(isOwn ? own : []),
        {
          label: 'Share',
          icon: 'share-variant',
          // The link to a workout that the server has yet to make would lead nowhere.
          disabled: !isServerId(serverId),
          onPress: () => void actions.share(workout),
        },
        {
          label: isCopying ? 'Copying…' : 'Copy workout',
          icon: 'content-copy',
          disabled: isCopying,
          onPress: () => void actions.copy(workout),
        },
        {
          label: isOwn ? 'Delete workout' : 'Remove mention',
          icon: 'delete-outline',
          isDangerous: true,
          // One action serves both labels; it is given the workout, not which label was shown.
          onPress: () => actions.remove(workout),
        },
      ]}
    />
  );
}
