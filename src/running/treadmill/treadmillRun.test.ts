/*
 * Runs the treadmill store without its screen, on fake timers and a fake server. Each test opens a
 * run, moves the clock and looks at the state or at the requests sent. Opening a second run after
 * closing the first stands for coming back to the screen, so what was kept on the device has to
 * carry over.
 */
import { sentRequests, server } from '@/native/http/fake';
import { json, noAnswer } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useAudioCuesStore } from '../cues/store';
import { useRunningStore } from '../store';
import { createTreadmillRun, isUnderWay } from './treadmillRun';

const RUNS = '/api/running/runs/';
const savedRuns = () => sentRequests.filter(({ method, url }) => method === 'POST' && url.includes(RUNS));
const saved = json({ id: 'r1', date: '2026-05-04', distanceM: 1, durationS: 1, newPrs: [], isFirstRun: true });

/** Opens the screen, as far as the run knows. */
async function openScreen() {
  // The voice is switched off, and advancing by 0 ms lets the search for an interrupted run end.
  // Before that `isReady` is false and `start` does nothing.
  const run = createTreadmillRun();
  const close = run.getState().open();
  run.getState().switchVoice();
  await jest.advanceTimersByTimeAsync(0);
  return { run: run.getState, close };
}

beforeEach(() => {
  startOver();
  // Two minutes before midnight, so that the first test ends on 5 May and still has to be saved
  // for 4 May.
  jest.useFakeTimers({ now: new Date(2026, 4, 4, 23, 58) });
  // No countdown, so the seconds that a test advances are seconds of the run.
  useAudioCuesStore.getState().set({ countdownS: 0 });
});
afterEach(() => jest.useRealTimers());

it('saves one run for its day, however often a button is tapped and although the first try fails', async () => {
  const { run, close } = await openScreen();
  run().start();
  run().start();
  await jest.advanceTimersByTimeAsync(100_000);
  run().pause();
  run().pause();
  await jest.advanceTimersByTimeAsync(60_000);
  run().typeConsole('0.3');
  run().resume();
  run().resume();
  await jest.advanceTimersByTimeAsync(100_000);
  run().finish();
  // Resuming has dropped the "0.3" typed during the pause.
  expect(run().consoleText).toBe('');

  server.answer = noAnswer;
  const first = run().save(null);
  // The first try is still on its way and the phase is 'saving', so the second one gives null and
  // sends nothing.
  expect(await run().save(null)).toBeNull();
  await expect(first).rejects.toThrow();
  // 100 s before and 100 s after the pause; its 60 s don't count.
  expect(run()).toMatchObject({ phase: 'paused', isFinishing: false, elapsedS: 200 });

  server.answer = () => saved;
  run().finish();
  await run().save(520);
  const [lost, sent] = savedRuns();
  // The same key on both tries lets the server recognise the second as the same run.
  expect(sent!.headers?.['Idempotency-Key']).toBe(lost!.headers?.['Idempotency-Key']);
  expect(JSON.parse(sent!.body as string)).toMatchObject({ date: '2026-05-04', distance_m: 520, duration_s: 200 });
  expect(savedRuns()).toHaveLength(2);
  close();
});

it('has the kilometre with which the run ends', async () => {
  const { run, close } = await openScreen();
  run().start();
  run().setSpeed(11);
  // At 11 km/h a kilometre takes 327.3 s. The last regular tick comes at 327 s, with 999 m, so it
  // is the tick made by `finish` that completes it.
  await jest.advanceTimersByTimeAsync(327_600);
  run().finish();
  server.answer = () => saved;
  const { request } = (await run().save(null))!;
  expect(request).toMatchObject({ distance_m: 1001, duration_s: 327, splits: [327.3] });
  close();
});

it('opens again with a run that was interrupted, and forgets it once it is discarded', async () => {
  const first = await openScreen();
  first.run().start();
  first.run().setSpeed(12);
  await jest.advanceTimersByTimeAsync(300_000);
  first.run().rate(7);
  first.close();
  await jest.advanceTimersByTimeAsync(0);
  // The phone has found out what time it really is.
  jest.setSystemTime(new Date(2026, 4, 4, 20));

  const second = await openScreen();
  // A run that was running when the screen closed comes back paused, with its 300 s at 12 km/h,
  // which are 1000 m. Another 60 s add 200 m, although the phone's time has been set back.
  expect(second.run()).toMatchObject({ phase: 'paused', elapsedS: 300, speedKmh: 12, effort: 7 });
  second.run().resume();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(second.run()).toMatchObject({ phase: 'running', elapsedS: 360 });
  expect(second.run().distanceM).toBeCloseTo(1200);
  second.run().discard();
  second.close();
  await jest.advanceTimersByTimeAsync(0);

  const third = await openScreen();
  expect(third.run()).toMatchObject({ phase: 'idle', isReady: true });
  third.close();
});

it('can be put aside when it cannot be saved, and is in nobody’s way', async () => {
  const first = await openScreen();
  first.run().start();
  await jest.advanceTimersByTimeAsync(100_000);
  first.run().finish();
  expect(first.run().isUnsaved).toBe(false);
  server.answer = noAnswer;
  await expect(first.run().save(null)).rejects.toThrow();
  expect(first.run().isUnsaved).toBe(true);
  first.run().putAside(null);
  // Putting aside ends the run for this screen, and the next one starts afresh while the run waits
  // in the list.
  expect(isUnderWay(first.run())).toBe(false);
  first.close();
  await jest.advanceTimersByTimeAsync(0);

  const second = await openScreen();
  expect(second.run()).toMatchObject({ phase: 'idle', isReady: true });
  expect(useRunningStore.getState().runs).toMatchObject([{ duration_s: 100, isWaiting: true }]);
  second.close();
});
