import { useCallback, useEffect, useRef, useState } from 'react';

import { client } from '@/core/api/client';
import { subscribeConnectivity } from '@/core/connectivity';
import { read } from '@/core/api/fields';
import { logFailure } from '@/core/logFailure';
import { getWorkouts } from '@/exercises/localWorkouts';
import { loadAfterLongAway } from '@/shell/useLoadWhenShown';

import { useWorkoutLoggingStore } from '../logging/store';
import type { WorkoutDetailPayload } from '../records';
import { useStore } from '../store';
import { waitForAnswer } from '../sync/cache';
import { pathOf } from '../sync/paths';
import { afterMoving } from './afterMoving';
import { keepDrafts, readDrafts } from './drafts/keptDrafts';
import { isStartedDraft } from './entries';
import { entriesOfDetail, entryOfItem, entryOfStoreItem, isServerExercise, type PlayerExerciseEntry } from './records';
import { keepOnDevice, save, showSaved, showWaiting } from './saving';
import { workoutShownOf } from './shownElsewhere';
import type { Player } from './state';

const LOAD_DELAY_MS = 160;

function takeDetail(player: Player, detail: WorkoutDetailPayload): void {
  const { username, install, set } = player.getState();
  set({
    workoutId: String(detail.id),
    workoutTitle: detail.title ?? '',
    canEdit: username === null && read(detail).flag('isOwner', true),
  });
  install(entriesOfDetail(detail));
}

function installFromProfile(player: Player, username: string): void {
  const { workoutId, entries } = player.getState();
  const detail = workoutShownOf(username, workoutId);
  if (detail && entries.length === 0) takeDetail(player, detail);
}

/** What the workouts store shows, which already has exercises that are still being added. */
export function installFromStore(player: Player): void {
  const { workoutId, username, entries, install, set } = player.getState();
  if (username !== null) return installFromProfile(player, username);
  const { workouts, workoutExercisesById } = useStore.getState();
  const workout = workouts.find(({ id }) => id === workoutId);
  if (workout) set({ workoutTitle: workout.title, canEdit: workout.isOwner !== false });
  const known = (id: string | undefined) => entries.find((entry) => id && entry.workoutExerciseId === id);
  // Exercises that the server has yet to make come out of the queue, with all that was typed for them.
  const items = workoutExercisesById[workoutId]?.filter(({ id }) => isServerExercise(id));
  if (items) install(items.map((item, at) => known(item.workoutExerciseId) ?? entryOfStoreItem(item, at)));
  else if (entries.length === 0 && workout) {
    // Without reception they are those of the picture that the device has.
    const exercises = workout.exercises as Partial<PlayerExerciseEntry>[];
    install(exercises.filter(({ exerciseId = '' }) => isServerExercise(exerciseId)).map(entryOfItem));
  }
}

/** What the device has: the server's last answer, what an earlier player has shown, and what waits for the server. */
async function installKept(player: Player, isNeeded: () => boolean): Promise<void> {
  const { workoutId, username } = player.getState();
  if (username !== null) return;
  const kept = await waitForAnswer<WorkoutDetailPayload>(pathOf(workoutId));
  if (kept?.exercises?.length && isNeeded()) takeDetail(player, kept);
  const picture = (await getWorkouts()).find(({ id }) => id === workoutId);
  const exercises = (picture?.exercises ?? []) as PlayerExerciseEntry[];
  const { workoutTitle, entries, set, install, entryOf } = player.getState();
  if (picture && workoutTitle === null) set({ workoutTitle: picture.title });
  if (entries.length === 0 && isNeeded()) install(exercises.filter(({ exerciseId }) => isServerExercise(exerciseId)));
  await showWaiting(player);
  // Earlier versions kept drafts in the picture.
  const begun = [...(await readDrafts(workoutId)), ...exercises.filter(isStartedDraft)];
  // Some may have become exercises, which have their keys.
  const drafts = begun.filter(({ key }) => !entryOf(key));
  install([...player.getState().entries, ...drafts]);
}

async function requestDetail(player: Player): Promise<WorkoutDetailPayload> {
  const { workoutId, username } = player.getState();
  if (username === null) return useStore.getState().fetchWorkoutDetail(workoutId);
  const path = `/api/users/${encodeURIComponent(username)}/workouts/${encodeURIComponent(workoutId)}/`;
  return (await client.get<WorkoutDetailPayload>(path)).data;
}

/**
 * Brings the workout's exercises into the player. A new `version` of them is asked for again. Gives a function for who
 * doesn't want to wait until that happens by itself.
 */
export function useLoadedEntries(
  player: Player,
  initialExerciseId: string | undefined,
  version: string | undefined,
): () => void {
  const isLoaded = useRef(false);
  const keptInstalled = useRef<Promise<unknown>>(undefined);
  const [attempt, setAttempt] = useState(0);

  useEffect(() => {
    keptInstalled.current = installKept(player, () => !isLoaded.current)
      .catch((error: unknown) => logFailure('What the device keeps of the workout could not be used', error))
      // Only now, since its drafts would be lost. It goes on after the player is left: a title is settled then.
      .then(() => {
        const keep = () => {
          keepDrafts(player);
          keepOnDevice(player);
        };
        // Somebody may have begun a draft meanwhile.
        keep();
        return player.subscribe(({ entries }, before) => entries !== before.entries && keep());
      });
    const stops = [
      showSaved(player),
      // Opened by its address, it is there before the store has its workouts.
      useStore.subscribe(() => {
        if (player.getState().entries.length === 0 && !isLoaded.current) installFromStore(player);
      }),
    ];
    return () => stops.forEach((stop) => stop());
  }, [player]);

  useEffect(() => {
    const { set, picking } = player.getState();
    set({
      wantedExerciseId: initialExerciseId ?? null,
      answer: 'awaited',
      picking: picking && { ...picking, exerciseId: initialExerciseId },
    });
    installFromStore(player);
  }, [player, initialExerciseId, version]);

  useEffect(() => {
    let isWanted = true;
    const { sessionsByWorkoutId, loadSession } = useWorkoutLoggingStore.getState();
    const { workoutId, picking } = player.getState();
    const isTrained = sessionsByWorkoutId[workoutId] !== undefined;
    const load = async () => {
      try {
        const detail = await requestDetail(player);
        if (!isWanted) return;
        isLoaded.current = true;
        takeDetail(player, detail);
        // The workout was changed since then, perhaps, and with it what there is to train.
        if (isTrained) void loadSession(String(detail.id), { force: true }).catch(() => {});
        await keptInstalled.current;
        if (!isWanted) return;
        const { canEdit, entries, addDraft, set } = player.getState();
        if (canEdit && entries.length === 0) addDraft();
        set({ answer: 'here' });
        if (picking?.exerciseId) {
          // The viewer may be picking for another draft by now.
          if (player.getState().picking === picking) set({ picking: null });
          // It has the values that were typed for the draft.
          void save(player);
        }
      } catch (error) {
        if (!isWanted) return;
        isLoaded.current = false;
        logFailure('Failed to load the workout', error);
        // An exercise that was being added may have been taken back.
        installFromStore(player);
        await keptInstalled.current;
        if (!isWanted) return;
        player.getState().set({ answer: 'failed' });
      }
    };
    const cancel = afterMoving(() => void load(), LOAD_DELAY_MS);
    return () => {
      isWanted = false;
      cancel();
    };
  }, [player, initialExerciseId, version, attempt]);

  const loadAgain = useCallback(() => {
    const { entries, set } = player.getState();
    // Who has exercises to train isn't interrupted.
    if (entries.length === 0) set({ answer: 'awaited' });
    setAttempt((last) => last + 1);
  }, [player]);
  useEffect(() => {
    const stops = [
      subscribeConnectivity((isOnline) => {
        if (isOnline && !isLoaded.current) loadAgain();
      }),
      // Another device may have changed the workout.
      loadAfterLongAway(loadAgain),
    ];
    return () => stops.forEach((stop) => stop());
  }, [player, loadAgain]);
  return loadAgain;
}
