/*
 * Leads from a saved run to the end of its screen, in a fixed order: celebrations, the question
 * about sharing, then `leave`. `show` starts the sequence and keeps the run in state, from which
 * the sheet and the post both read. Skipping and posting end in the same place.
 */
import { useState, type ReactNode } from 'react';

import { logFailure } from '@/core/logFailure';
import { appAlert } from '@/shell/dialog/appAlert';

import { useRunCelebrations } from '../celebrations/useRunCelebrations';
import type { RunLogRequest, RunLogResult } from '../records';
import { shareRun, tellOfPost, type ShareRunOptions } from '../sharing';
import { ShareRunSheet } from '../widgets/ShareRunSheet';

export interface SavedRun extends RunLogResult {
  request: RunLogRequest;
}

/**
 * What follows a tracked run once it is saved: what there is to celebrate, then the question whether it goes on the feed,
 * then `leave`. Draw `overlays` anywhere on the screen.
 */
export function useSavedRun(leave: () => void): { show(saved: SavedRun): void; overlays: ReactNode } {
  const [saved, setSaved] = useState<SavedRun | null>(null);
  const [isAsking, setIsAsking] = useState(false);
  const [isPosting, setIsPosting] = useState(false);
  // The sheet opens from this callback alone, so nothing asks about sharing before the
  // celebrations report back.
  const celebrations = useRunCelebrations(() => setIsAsking(true));

  const close = () => {
    setIsAsking(false);
    leave();
  };
  const post = async (options: ShareRunOptions) => {
    // The sheet exists only with a saved run, but the type allows null.
    if (!saved) return;
    setIsPosting(true);
    try {
      const isIndoors = saved.request.environment === 'treadmill';
      // A run on a treadmill is posted without a map, whatever was chosen in the sheet.
      const showMap = options.showMap && !isIndoors;
      await shareRun(saved.run.id, { ...options, showMap });
      tellOfPost(saved.request.run_type);
    } catch (error) {
      logFailure('A run could not be shared', error);
      appAlert('Sharing failed', 'You can share this run later from your history.');
    }
    // Reached after a failure too: the run itself is already saved, so a failed post doesn't keep
    // its runner here.
    setIsPosting(false);
    close();
  };

  // The sheet is mounted as soon as there is a run, but stays invisible until `isAsking` is set.
  // It takes kilometres where the request holds metres, so 5230 becomes 5.23. A route counts from
  // two points on, since a single one makes no line.
  return {
    show(run) {
      setSaved(run);
      const { run_type: runType, distance_m: distanceM, duration_s: durationS } = run.request;
      celebrations.celebrate({ isFirstRun: run.isFirstRun, runType, distanceM, durationS }, run.newPrs);
    },
    overlays: (
      <>
        {celebrations.overlays}
        {saved && (
          <ShareRunSheet
            visible={isAsking}
            runId={saved.run.id}
            distanceKm={saved.request.distance_m / 1000}
            durationS={saved.request.duration_s}
            hasRoute={(saved.request.route?.length ?? 0) > 1}
            isWalk={saved.request.run_type === 'walk'}
            posting={isPosting}
            onPost={(options) => void post(options)}
            onSkip={close}
          />
        )}
      </>
    ),
  };
}
