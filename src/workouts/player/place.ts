import { useEffect, useEffectEvent } from 'react';

import { logFailure } from '@/core/logFailure';
import { getActiveViewerScope } from '@/core/session/viewer';
import { keyValue } from '@/native/keyValue';

import { PAUSE_MS } from '../logging/trainingDay';
import type { Player } from './state';

/** Where somebody is in the workout that they play. */
interface Place {
  workoutId: string;
  /** The key that the entry has in the next player. */
  key: string;
  /** That of the address from which they have gone there. */
  version?: string;
  notedAt: number;
}

const warn = (error: unknown) => logFailure('The place in the workout lasts only as long as the page', error);

async function readPlace(name: string): Promise<Place | null> {
  const place = JSON.parse((await keyValue.getItem(name)) ?? 'null') as Place | null;
  return place && Date.now() - place.notedAt < PAUSE_MS ? place : null;
}

/**
 * Goes on where the viewer was when the page was loaded again or the phone closed the app. Whoever leaves the player
 * begins with the first exercise the next time.
 */
export function useKeptPlace(player: Player, initialExerciseId: string | undefined, version: string | undefined): void {
  const resume = useEffectEvent((place: Place | null) => {
    // An exercise that was asked for since goes first.
    const isLatest = !initialExerciseId || place?.version === version;
    if (place?.workoutId === player.getState().workoutId && isLatest) player.getState().resume(place.key);
  });
  const write = useEffectEvent((name: string, key: string) => {
    const place: Place = { workoutId: player.getState().workoutId, key, version, notedAt: Date.now() };
    keyValue.setItem(name, JSON.stringify(place)).catch(warn);
  });

  useEffect(() => {
    const name = `workouts.playerPlace.${getActiveViewerScope()}`;
    let isOpen = true;
    let noted: string | undefined;
    const note = () => {
      const { currentEntry, dialog } = player.getState();
      const entry = currentEntry();
      if (!entry) return;
      // A finished workout begins anew.
      const key = dialog?.name === 'finished' ? '' : (entry.workoutExerciseId ?? entry.key);
      if (key === noted) return;
      noted = key;
      write(name, key);
    };
    let stop = () => {};
    void readPlace(name)
      .catch(warn)
      .then((place) => {
        if (!isOpen) return;
        resume(place ?? null);
        note();
        stop = player.subscribe(note);
      });
    return () => {
      isOpen = false;
      stop();
      keyValue.removeItem(name).catch(warn);
    };
  }, [player]);
}
