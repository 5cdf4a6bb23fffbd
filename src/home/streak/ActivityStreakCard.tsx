/*
 * Shows the daily streak in the general streak card and lays a celebration over it when a
 * milestone is reached. A repair runs through the home store: its isRepairing flag comes back as
 * the state of the button, and the mended streak arrives as new props after the reload. The card
 * itself therefore keeps nothing but the milestone.
 */
import { useEffect, useState } from 'react';
import { useIsFocused } from 'expo-router';

import { reasonOf } from '@/core/api/apiError';
import { CelebrationOverlay } from '@/shell/celebration/CelebrationOverlay';
import { streakMilestoneToCelebrate } from '@/shell/celebration/marks';
import { appAlert } from '@/shell/dialog/appAlert';
import { hapticSuccess } from '@/shell/haptics';

import { useHomeStore } from '../store';
import type { ActivityStreak } from '../summary';
import { StreakCard } from './StreakCard';

/**
 * A refusal ends in an alert here and goes no further, which is why the caller can drop the
 * promise.
 */
async function repair(): Promise<void> {
  try {
    await useHomeStore.getState().repairStreak();
    hapticSuccess();
  } catch (error) {
    appAlert('Could not repair streak', reasonOf(error, 'Please try again later.'));
  }
}

function praiseOf(days: number): string {
  // The higher mark is tested first: 100 would also pass the test for 30.
  if (days >= 100) return 'This is who you are now.';
  if (days >= 30) return "A full month of showing up. That's not motivation — that's discipline.";
  return 'Showing up daily is the whole secret. Keep the chain alive.';
}

/** The days in a row on which somebody did something. Their milestones are celebrated once. */
export function ActivityStreakCard({ currentDays, longestDays, ...streak }: ActivityStreak) {
  const isRepairing = useHomeStore((store) => store.isRepairing);
  const isFocused = useIsFocused();
  // Null while there is nothing to celebrate. A milestone found while another screen has the focus
  // stays here, and the overlay appears once Home is focused again.
  const [milestone, setMilestone] = useState<number | null>(null);
  useEffect(() => {
    // Asked on mounting and when the number of days changes, not at a reload that brings the same
    // number. Without a milestone the state stays as it is.
    void streakMilestoneToCelebrate(currentDays).then((reached) => reached && setMilestone(reached));
  }, [currentDays]);

  return (
    <>
      <StreakCard
        {...streak}
        count={currentDays}
        unit="day"
        longest={longestDays}
        isRepairing={isRepairing}
        onRepair={() => void repair()}
      />
      <CelebrationOverlay
        visible={isFocused && milestone !== null}
        onDone={() => setMilestone(null)}
        icon="fire"
        title={`${milestone}-day streak!`}
        subtitle={praiseOf(milestone ?? 0)}
        ctaLabel="Keep it burning"
      />
    </>
  );
}
