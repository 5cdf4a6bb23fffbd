import { useEffect, useState } from 'react';
import { useLocalSearchParams, useRouter } from 'expo-router';

import { logFailure } from '@/core/logFailure';
import { rememberViewer } from '@/core/session/viewer';
import { fetchRouteForRun } from '@/health/sync/route';
import { appAlert } from '@/shell/dialog/appAlert';

import type { Run } from '../records';
import { shareRun, tellOfPost, type ShareRunOptions } from '../sharing';
import { useRunningStore } from '../store';

const hasWay = ({ route }: Run) => route.length > 1;
/** The watch's own record may have a way that the run lacks. */
const isFromWatch = ({ source, externalId }: Run) => source === 'health' && externalId !== '';
export const mayHaveWay = (run: Run): boolean => hasWay(run) || isFromWatch(run);

/** Gives the run the way that its watch has recorded. Resolves with whether it has one afterwards. */
async function bringWay(run: Run): Promise<boolean> {
  const { route, splits } = await fetchRouteForRun(run.externalId, run.date, run.distance_m, run.duration_s);
  if (route.length < 2) return hasWay(run);
  const { saveRunRoute } = useRunningStore.getState();
  await saveRunRoute(run.id, route, splits).catch((error: unknown) => logFailure('A way could not be saved', error));
  return true;
}

/** Shares one run at a time with the feed. A notification about a finished run names it in the address. */
export function useRunShare() {
  const router = useRouter();
  const runs = useRunningStore((store) => store.runs);
  const [target, setTarget] = useState<Run | null>(null);
  const [isPosting, setIsPosting] = useState(false);

  const { shareRunId } = useLocalSearchParams<{ shareRunId?: string }>();
  const [handledId, setHandledId] = useState<string>();
  const asked = shareRunId === handledId ? undefined : runs.find(({ id }) => id === shareRunId);
  if (asked) {
    setHandledId(asked.id);
    setTarget(asked);
  }
  useEffect(() => {
    if (shareRunId && shareRunId === handledId) router.setParams({ shareRunId: undefined });
  }, [router, shareRunId, handledId]);

  // Who taps the notification while this screen shows would wait for its next visit.
  useEffect(() => {
    const { runs: loaded, known, fetchYear } = useRunningStore.getState();
    if (!shareRunId || !known.runs || loaded.some(({ id }) => id === shareRunId)) return;
    fetchYear().catch((error: unknown) => logFailure('The run to share could not be loaded', error));
  }, [shareRunId]);

  const post = async (options: ShareRunOptions) => {
    if (!target) return;
    const isSameViewer = rememberViewer();
    setIsPosting(true);
    try {
      const isWhole = hasWay(target) && target.splits.length > 0;
      const lacksMap = options.showMap && isFromWatch(target) && !isWhole && !(await bringWay(target));
      // The phone may have asked the person for the way, and waited long.
      if (!isSameViewer()) return;
      await shareRun(target.id, options);
      const kind = target.run_type === 'walk' ? 'walk' : 'run';
      const why = lacksMap ? ` Your watch has no GPS route for this ${kind}, so it was shared without a map.` : '';
      tellOfPost(target.run_type, why);
    } catch (error) {
      logFailure('A run could not be shared', error);
      appAlert('Error', 'Could not share it — try again.');
    } finally {
      setIsPosting(false);
      setTarget(null);
    }
  };

  return { target, isPosting, open: setTarget, post, close: () => setTarget(null) };
}
