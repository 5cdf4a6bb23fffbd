import { useEffect, useState } from 'react';

import { useAuthStore } from '@/core/session/store';

import { useWorkoutLoggingStore } from '../logging/store';
import { useTrainingDate, useTrainingDay } from '../logging/trainingDay';
import { isServerId } from '../sync/requests';
import type { Player } from './state';

/** What is trained today is kept in a session of its own. */
export function useSession(player: Player): void {
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  const workoutId = player((state) => state.workoutId);
  const isOwn = player((state) => state.username === null);
  // Of one that doesn't exist, the player says so itself.
  const isKnown = player((state) => state.workoutTitle !== null);
  // The app may have been closed in the middle of a training that goes on over midnight.
  const [isDayKnown, setIsDayKnown] = useState(false);
  useEffect(() => {
    void useTrainingDay
      .getState()
      .load()
      .then(() => setIsDayKnown(true));
  }, []);
  // Who left the player open trains anew the next day.
  const date = useTrainingDate();
  useEffect(() => {
    // A workout that was just made gets one as soon as the server has given it an id.
    if (!isLoggedIn || !isOwn || !isKnown || !isDayKnown || !isServerId(workoutId)) return;
    // Its failure shows in the error bar.
    useWorkoutLoggingStore
      .getState()
      .loadSession(workoutId)
      .catch(() => {});
  }, [isLoggedIn, isOwn, isKnown, isDayKnown, workoutId, date]);
}
