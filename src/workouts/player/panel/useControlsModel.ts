import { useMemo, useState } from 'react';
import { useShallow } from 'zustand/react/shallow';

import { useUsualRestSec } from '../../logging/changeExercise';
import { useWorkoutLoggingStore } from '../../logging/store';
import { trainingOf } from '../../logging/todaysSets';
import { useTrainingDate } from '../../logging/trainingDay';
import { isServerExercise } from '../records';
import { usePlayer } from '../state';
import { controlsModel, type ControlsSubject, type WorkoutPlayerControlsModel } from './model';
import { shownValues } from './shownValues';

/**
 * The values of an exercise that the server has yet to make are typed into the panel. That goes on until the viewer leaves
 * it: the fields must not change under the thumb that is typing.
 */
function useTypedKey(): string | null {
  const key = usePlayer((player) => player.currentEntry()?.key ?? null);
  const isNew = usePlayer((player) => !isServerExercise(player.currentEntry()?.exerciseId ?? ''));
  const [typedKey, setTypedKey] = useState<string | null>(null);
  const next = isNew || key === typedKey ? key : null;
  if (next !== typedKey) setTypedKey(next);
  return next;
}

/** A new record only when something in it has changed. */
export function useControlsModel(): WorkoutPlayerControlsModel {
  const workoutId = usePlayer((player) => player.workoutId);
  const isShared = usePlayer((player) => player.username !== null);
  const typedKey = useTypedKey();
  const subject = usePlayer(
    useShallow((player): ControlsSubject => {
      const {
        key = '',
        workoutExerciseId,
        sets = '-',
        reps = '-',
        weightKg = '-',
        restSec = '-',
      } = player.currentEntry() ?? {};
      return {
        key,
        workoutExerciseId,
        sets,
        reps,
        weightKg,
        restSec,
        mode: isShared ? 'readOnly' : key === typedKey ? 'draft' : 'session',
        isCollapsed: player.areFieldsCollapsed,
        index: player.currentIndex,
        count: player.entries.length,
      };
    }),
  );
  const ownRestSec = useUsualRestSec();
  const usualRestSec = isShared ? null : ownRestSec;
  // The player may have stayed open since the last training.
  const date = useTrainingDate();
  const values = useWorkoutLoggingStore(
    useShallow(() => shownValues(subject, trainingOf(workoutId, date).session, usualRestSec)),
  );
  return useMemo(() => controlsModel(subject, values), [subject, values]);
}
