/** @jest-environment node */
import { server } from '@/native/http/fake';
import { noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';
import { resetInMemoryAccountState, setActiveViewerScope } from '@/core/viewer';

import type { RunLogRequest } from '../records';
import { useRunningStore } from '../store';
import { createRunKeeper, findKeptRun } from './keptRun';
import { useUnsavedRunsStore } from './unsavedRuns';

// The app never seems to leave the foreground here, so a run is written only through the keeper's
// own methods.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { subscribe: () => () => {} } }));

const service = useService('ana');
/**
 * The duration follows the distance, so 3000 m and 4200 m differ in both figures by which the
 * keeper compares tries.
 */
const request = (distance_m: number): RunLogRequest => ({
  date: '2026-05-04',
  distance_m,
  duration_s: distance_m / 3,
  run_type: 'easy',
  source: 'gps',
});
const change = (viewerId: number) => {
  resetInMemoryAccountState();
  setActiveViewerScope(viewerId);
};
const savedMetres = async () => {
  await useRunningStore.getState().fetchRuns();
  return useRunningStore.getState().runs.flatMap(({ date, distance_m }) => (date === '2026-05-04' ? distance_m : []));
};

it('waits for its runner while somebody else is signed in', async () => {
  setActiveViewerScope(7);
  const run = { metres: 900 };
  const keeper = createRunKeeper('live', () => run);
  keeper.keep();
  run.metres = 950;
  // Less than ten seconds have passed since `keep`, so this writes nothing and the device still
  // has 900.
  keeper.keepOnTheWay();
  await settle();
  expect(await findKeptRun('live')).toMatchObject({ run: { metres: 900 } });
  expect(await findKeptRun('treadmill')).toBeNull();

  change(8);
  expect(await findKeptRun('live')).toBeNull();
  // `close` writes without regard to the interval, and under the name fixed when viewer 7 created
  // the keeper. Viewer 8 therefore still finds nothing.
  keeper.close();
  await settle();
  expect(await findKeptRun('live')).toBeNull();
  change(7);
  expect(await findKeptRun('live')).toMatchObject({ run: { metres: 950 } });
});

it('is told of until it is discarded', async () => {
  const told = async () => {
    await useUnsavedRunsStore.getState().look();
    return useUnsavedRunsStore.getState().kinds;
  };
  change(9);
  const keeper = createRunKeeper('treadmill', () => ({ metres: 900 }));
  keeper.keep();
  expect(await told()).toEqual(['treadmill']);
  keeper.keep();
  // The removal takes its turn behind the write just begun, so that write can't bring the run
  // back.
  keeper.forget();
  expect(await told()).toEqual([]);
});

it('saves a run once, as it is in the end, although the first answer was lost and the app was started again', async () => {
  // The server handles the request, but the keeper sees only a failure.
  server.answer = async (sent) => {
    await service.handle(sent);
    return noAnswer();
  };
  const first = createRunKeeper('live', () => ({}));
  await expect(first.save(request(3000))).rejects.toThrow();
  first.close();
  await settle();

  server.answer = service.handle;
  const found = await findKeptRun('live');
  // `found` hands over the key and the tried 3000 m, by which an earlier arrival can be recognised
  // and replaced.
  const second = createRunKeeper('live', () => ({}), found!);
  await second.save(request(4200));
  // Once saved, the keeper is forgotten: neither this nor `close` may write the run again.
  second.keep();
  second.close();
  await settle();
  expect(await savedMetres()).toEqual([4200]);
  expect(await findKeptRun('live')).toBeNull();
});

it('gives a save up that nobody answers', async () => {
  server.answer = () => new Promise(() => {});
  const keeper = createRunKeeper('live', () => ({ metres: 3000 }));
  jest.useFakeTimers();
  // Caught at once, since the rejection comes while the timers are being advanced.
  const saving = keeper.save(request(3000)).catch(() => 'failed');
  await jest.advanceTimersByTimeAsync(30_000);
  jest.useRealTimers();
  expect(await saving).toBe('failed');
  // `save` writes the run before sending it, and forgets it only after success.
  expect(await findKeptRun('live')).toMatchObject({ run: { metres: 3000 } });
});
