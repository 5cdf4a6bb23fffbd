/*
 * Plays whole runs through the session's store, from opening the screen to saving or discarding,
 * on a fake clock and with a fake server. The mocked `location.watch` keeps the session's callback
 * in `deliver`, and `runOn` moves the clock and then feeds fixes through it. A test therefore has
 * to open the screen and start before it runs on. What was saved is read from the requests that
 * the fake server received.
 */
import { sentRequests, server } from '@/native/http/fake';
import { location } from '@/native/location';
import type { TakeFix } from '@/native/location/types';
import { json, noAnswer } from '@/testing/answers';
import { showPage } from '@/testing/beAway';
import { startOver } from '@/testing/startOver';

import { useAudioCuesStore } from '../cues/store';
import { createLiveSession } from './liveSession';

const RUNS = '/api/running/runs/';
const savedRuns = () =>
  sentRequests
    .filter(({ method, url }) => method === 'POST' && url.includes(RUNS))
    .map(({ body }) => JSON.parse(body as string) as Record<string, unknown>);

let deliver: TakeFix = () => {};
/**
 * It is not put back between tests, which is harmless as long as they look at distances and not at
 * places.
 */
let latitude = 47;

/** At 3 m/s, with a fix every other second. */
async function runOn(seconds: number) {
  for (let second = 0; second < seconds; second += 2) {
    // The clock moves before the fix is dated, so `runOn(100)` hands over 50 fixes, the last of
    // them at the hundredth second.
    await jest.advanceTimersByTimeAsync(2000);
    latitude += 6 / 111_195;
    deliver({ timestamp: Date.now(), coords: { latitude, longitude: 8, accuracy: 5, speed: 3 } });
  }
}

async function openScreen() {
  const session = createLiveSession();
  const close = session.getState().open();
  session.getState().switchVoice();
  // Moves no time, but lets promises that are already settled carry on before the test does.
  await jest.advanceTimersByTimeAsync(0);
  // `session` is the getter itself, so each `session()` reads the state of that moment.
  return { session: session.getState, close };
}

beforeEach(() => {
  startOver();
  jest.useFakeTimers({ now: new Date(2026, 4, 4, 12) });
  jest.spyOn(location, 'hasPermission').mockResolvedValue(true);
  jest.spyOn(location, 'isBackgroundAvailable').mockResolvedValue(false);
  // A later `watch` replaces `deliver`, so after reopening, the fixes go to the new session.
  jest.spyOn(location, 'watch').mockImplementation((_, onFix) => {
    deliver = onFix;
    return Promise.resolve(() => {});
  });
  // Without a countdown, `start()` can be awaited although nothing moves the clock.
  useAudioCuesStore.setState({ countdownS: 0 });
});
afterEach(() => void jest.useRealTimers());

it('saves a run as it was when "Finish" was tapped, however long its runner thinks and however often it fails', async () => {
  const { session, close } = await openScreen();
  await session().start();
  await runOn(100);
  session().finish();
  const { distanceM } = session().atFinish!;
  await runOn(20);
  session().rate(7);

  server.answer = noAnswer;
  // The expectation is attached before the clock moves, so the rejection finds a handler; awaiting
  // it here would hang, as the clock stands still.
  const failing = expect(session().save()).rejects.toThrow();
  await jest.advanceTimersByTimeAsync(40_000);
  await failing;
  // The 20 seconds run after "Finish" are in neither the time nor the distance.
  expect(session()).toMatchObject({ phase: 'paused', stats: { elapsedS: 100, distanceM } });

  await jest.advanceTimersByTimeAsync(60_000);
  session().finish();
  await jest.advanceTimersByTimeAsync(60_000);
  server.answer = () => json({ id: 'r1', newPrs: [] });
  await session().save();
  // The effort was given before the failed attempt and is still sent, though nobody rated again.
  expect(savedRuns().at(-1)).toMatchObject({ duration_s: 100, distance_m: Math.round(distanceM), effort: 7 });
  close();
});

it('loses nothing of a run that goes on after all, also where the app was closed over the question', async () => {
  const { session, close } = await openScreen();
  await session().start();
  await runOn(100);
  session().finish();
  await runOn(60);
  session().goOn();
  // The 60 seconds under the open question count once the runner goes on: 100 + 60.
  expect(session().stats).toMatchObject({ elapsedS: 160 });
  session().finish();
  await runOn(40);
  const { distanceM } = session().stats;
  close();
  await jest.advanceTimersByTimeAsync(600_000);

  const again = await openScreen();
  expect(again.session()).toMatchObject({ phase: 'paused', atFinish: { elapsedS: 160 } });
  again.session().goOn();
  await again.session().resume();
  await runOn(10);
  // 160 at "Finish", 40 under the question and 10 now; the ten minutes with the app closed are
  // left out.
  expect(again.session()).toMatchObject({ phase: 'running', stats: { elapsedS: 210 } });
  expect(again.session().stats.distanceM).toBeGreaterThan(distanceM);
  again.session().discard();
  again.close();
});

it('begins when the phone is locked during the countdown, and counts the time that it sleeps', async () => {
  useAudioCuesStore.setState({ countdownS: 3 });
  const { session, close } = await openScreen();
  // Not awaited, because the countdown needs the clock that the next lines move.
  void session().start();
  await jest.advanceTimersByTimeAsync(1000);
  expect(session().phase).toBe('idle');
  showPage('hidden');
  await jest.advanceTimersByTimeAsync(0);
  expect(session().phase).toBe('running');
  // No timer runs meanwhile.
  jest.setSystemTime(Date.now() + 600_000);
  showPage('visible');
  // Read right after the page shows again, with no timer run in between, so the time has to be
  // counted anew on coming back.
  expect(session().stats.elapsedS).toBe(600);
  session().discard();
  close();
});
