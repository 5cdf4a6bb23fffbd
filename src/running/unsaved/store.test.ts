/*
 * Lets a discard overtake a look that has already begun, and expects the run to stay out of the
 * list.
 */
import { settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { keepableRun } from '../tracking/keptLiveRun';
import { newLiveRunState } from '../tracking/liveRunState';
import { createRunKeeper } from './keptRun';
import { useUnsavedRunsStore } from './store';

beforeEach(() => startOver());

it('offers no run again that was discarded while the device was still looking', async () => {
  const begun = Date.now() - 600_000;
  const state = { ...newLiveRunState(), phase: 'paused' as const, distanceM: 900, startedAtMs: begun };
  const kind = { day: null, planDay: null, quickWorkout: null, mode: 'run' as const };
  const keeper = createRunKeeper('live', () => keepableRun(kind, { ...state, pauseStartMs: Date.now() }, Date.now()));
  // Closing writes the run and hands on the tab's lead for its name. `findKeptRuns` returns only
  // runs whose lead it can take within 300 ms.
  keeper.close();
  const { look, discard } = useUnsavedRunsStore.getState();
  await look();
  const [run] = useUnsavedRunsStore.getState().runs;
  const looking = look();
  await settle();
  await discard(run!);
  await looking;
  expect(useUnsavedRunsStore.getState().runs).toEqual([]);
});
