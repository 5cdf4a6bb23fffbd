/** @jest-environment node */
import { readFileSync } from 'node:fs';

import type { Fix } from '@/native/location/types';

import { useAudioCuesStore, type AudioCueSettings } from '../cues/store';
import type { GuideSegment } from './guide';
import { createLiveRun, type LiveRunChange } from './liveRun';

/**
 * A fixed UTC start keeps the test apart from the zone of the machine and from the real time.
 */
const START = Date.UTC(2026, 4, 4, 12);
const M_PER_DEG = 111_194.9;

/** A run whose clock and position the test moves; it goes north. */
function playRun(settings: Partial<AudioCueSettings> = {}, guide: GuideSegment[] = []) {
  // The clock that dates the fixes of `fixAt` is the one the run reads, so they arrive with no
  // delay and count at the moment they are taken.
  let now = START;
  const said: string[] = [];
  const shown: LiveRunChange = {};
  const tracking = { isActive: true, restart: async () => {} };
  const run = createLiveRun({
    now: () => now,
    // Built anew whenever the run asks, so a test that changes its `settings` object on the way
    // changes what the run does next.
    settings: () => ({ ...useAudioCuesStore.getInitialState(), ...settings }),
    speak: (text) => said.push(text),
    announce: (text) => said.push(text),
    updateRunNotification: () => {},
    isTracking: () => tracking.isActive,
    isInBackground: () => true,
    restartTracking: () => tracking.restart(),
    // Changes are merged, so `shown` holds the latest value of whatever was published, as a screen
    // would.
    publish: (change) => Object.assign(shown, change),
  });
  // The guide has to be there before `beginRun`, which speaks its first step.
  run.state.guide = guide;
  // Ticks come one second apart, well under the gap that the run takes for sleep, so standing
  // still is noticed here although the app counts as in the background.
  const wait = (seconds: number) => {
    for (let second = 0; second < seconds; second++) {
      now += 1000;
      run.runTick();
    }
  };
  /** A fix `metres` north of the start. */
  const fixAt = (metres: number, coords: Partial<Fix['coords']> = {}) =>
    run.handleFix({
      timestamp: now,
      coords: { latitude: metres / M_PER_DEG, longitude: 0, accuracy: 5, speed: 3, ...coords },
    });
  return {
    run,
    said,
    shown,
    tracking,
    wait,
    /** The app is in the background, where no timer runs. */
    rest: (seconds: number) => void (now += seconds * 1000),
    fixAt,
    /** At three metres a second, from one place to the other. */
    go(from: number, to: number) {
      // The fix comes before its two ticks, so after a start at 0 the fix at 60 metres is taken at
      // second 20. `go(0, 60)` hands over 11 fixes and leaves the clock at 22.
      for (let metres = from; metres <= to; metres += 6) {
        fixAt(metres);
        wait(2);
      }
    },
    distance: () => Math.round(run.state.distanceM),
  };
}

const step = (fields: Partial<GuideSegment>): GuideSegment => ({
  label: 'Step',
  kind: 'time',
  target: 60,
  paceLo: null,
  paceHi: null,
  hard: false,
  ...fields,
});

it('measures a recorded run with a red light, a lost signal, a street canyon and a jump', () => {
  const text = readFileSync(`${__dirname}/../../testing/recordedRun.json`, 'utf8');
  const { metres, fixes } = JSON.parse(text) as { metres: number; fixes: number[][] };
  const { run, wait, shown } = playRun();
  run.beginRun();
  let second = 0;
  for (const [at, latitude, longitude, accuracy, altitude, altitudeAccuracy, speed] of fixes) {
    // The clock is brought to the second of the fix before the fix is handed over, so that its
    // time and its arrival agree.
    wait(at! - second);
    second = at!;
    run.handleFix({
      timestamp: START + at! * 1000,
      coords: { latitude: latitude!, longitude: longitude!, accuracy, altitude, altitudeAccuracy, speed },
    });
  }
  expect(Math.abs(run.state.distanceM / metres - 1)).toBeLessThan(0.02);
  // The wait at the red light counts as time too: with any pause taken off, this would be less
  // than the second of the last fix.
  expect(run.state.elapsedS).toBe(second);
  expect(shown.splits).toHaveLength(4);
  expect(run.state.elevationGainM).toBeLessThan(60);
});

describe('of the fixes, it', () => {
  // The clock stands still unless a case waits, and without time between two fixes no speed is
  // worked out, so 20 metres at once are no jump. Steps of 1.5 and 1.9 metres stay under the least
  // step of 2 and leave the anchor at 0, so 3.4 counts whole and rounds to 3. At a slow speed, 10
  // metres lie within the accuracy of 12, but 13 don't. The jump is 100 metres in 10 seconds, over
  // 8 m/s: it adds nothing but moves the anchor, so 106 adds 6.
  it.each<[string, (run: ReturnType<typeof playRun>) => void, number]>([
    ['takes the first only as the place to begin', ({ fixAt }) => fixAt(50), 0],
    ['adds small steps up', ({ fixAt }) => [0, 1.5, 1.9, 3.4].forEach((metres) => fixAt(metres)), 3],
    ['drops a weak one', ({ fixAt }) => (fixAt(0), fixAt(20, { accuracy: 31 })), 0],
    ['takes one that doesn’t say how weak it is', ({ fixAt }) => (fixAt(0), fixAt(20, { accuracy: null })), 20],
    ['takes drift for standing', ({ fixAt }) => (fixAt(0), fixAt(10, { speed: 0.4, accuracy: 12 })), 0],
    ['takes more than drift for moving', ({ fixAt }) => (fixAt(0), fixAt(13, { speed: 0.4, accuracy: 12 })), 13],
    ['goes on from a jump', ({ fixAt, wait }) => (fixAt(0), wait(10), fixAt(100), wait(2), fixAt(106)), 6],
  ])('%s', (_, play, metres) => {
    const played = playRun();
    played.run.beginRun();
    play(played);
    expect(played.distance()).toBe(metres);
  });
});

it('pauses when the runner stands, and goes on after fifteen metres', () => {
  const { run, go, wait, fixAt, said, distance } = playRun({ autoPause: true });
  run.beginRun();
  // Half a minute without a fix pauses nothing, because a run pauses by itself only once it has
  // some distance.
  wait(30);
  expect(run.state.phase).toBe('running');
  go(0, 60);
  // The last movement was two seconds before, so the pause begins on the ninth of these ticks, the
  // first with more than ten seconds of standing.
  wait(12);
  expect(run.state).toMatchObject({ phase: 'paused', autoPaused: true });
  const { elapsedS } = run.state;
  wait(100);
  // The pause is anchored at 60 metres: 74 is 14 away and too near, 75.1 is just past the fifteen.
  fixAt(74);
  expect(run.state.phase).toBe('paused');
  fixAt(75.1);
  expect(run.state.phase).toBe('running');
  wait(5);
  // The metres walked during the pause are left out, since the fix that ends it only sets a new
  // place to measure from.
  expect(distance()).toBe(60);
  expect(run.state.elapsedS).toBe(elapsedS + 5);
  expect(said.slice(-2)).toEqual(['Auto paused.', 'Resuming.']);
});

it('ends a pause that began by itself before any fix was good enough', async () => {
  const { run, go, wait, fixAt } = playRun({ autoPause: true });
  run.beginRun();
  go(0, 60);
  run.pause();
  // Resuming by hand forgets the last point, so the pause that follows has no anchor. The fix at
  // 200 then becomes the anchor, and the one at 216 is far enough from it.
  await run.resume();
  wait(12);
  expect(run.state).toMatchObject({ phase: 'paused', pauseAnchor: null });
  fixAt(200);
  fixAt(216);
  expect(run.state.phase).toBe('running');
});

it('counts no pause twice, however often somebody taps', async () => {
  const { run, wait, tracking } = playRun();
  const restarts: (() => void)[] = [];
  tracking.isActive = false;
  tracking.restart = () => new Promise((resolve) => restarts.push(resolve));
  run.beginRun();
  wait(20);
  run.pause();
  wait(60);
  run.pause();
  wait(60);
  // The first call ends the pause and waits for the restart; the second returns at once because
  // one is under way. Both run up to their first wait before the next line, so `restarts` is
  // already filled.
  const resuming = [run.resume(), run.resume()];
  restarts.forEach((go) => go());
  await Promise.all(resuming);
  void run.resume();
  wait(10);
  expect(restarts).toHaveLength(1);
  // Of 150 seconds on the clock, the 120 of the pause are taken off once: 20 before it and 10
  // after remain.
  expect(run.state.elapsedS).toBe(30);
});

it('lets a run be saved while it waits to go on', async () => {
  const { run, tracking } = playRun();
  let restarted = () => {};
  tracking.isActive = false;
  tracking.restart = () => new Promise((resolve) => (restarted = resolve));
  run.beginRun();
  run.pause();
  const resuming = run.resume();
  // The phase changes while `resume` waits. It looks at the phase again afterwards, or it would
  // set a run that is being saved back to running.
  run.state.phase = 'saving';
  restarted();
  await resuming;
  expect(run.state.phase).toBe('saving');
});

it('shows no time twice, although a fix comes a moment late', () => {
  const { run, fixAt, wait, shown } = playRun();
  run.beginRun();
  fixAt(0);
  wait(10);
  // The fix at 0 had no delay, so this one counts as 700 ms late and is handled as of second 9.3.
  // The run's own time drops to 9 for the moment, while the published 10 stays.
  run.handleFix({ timestamp: START + 9300, coords: { latitude: 30 / M_PER_DEG, longitude: 0, accuracy: 5, speed: 3 } });
  expect(shown.stats).toMatchObject({ elapsedS: 10 });
  wait(1);
  expect(shown.stats).toMatchObject({ elapsedS: 11, distanceM: expect.closeTo(30, 0) });
});

it('tells distance and pace, and counts whole kilometres', () => {
  const { run, go, wait, fixAt, said, shown } = playRun({ feedbackKm: 0.5 });
  run.beginRun(true);
  go(0, 900);
  // The first fix past 500 metres is the one at 504, at second 168, and 168 seconds over half a
  // kilometre make 336 a kilometre, or 5:36.
  expect(said).toEqual(['0.5 kilometers. 5:36 per kilometer.']);
  wait(300);
  fixAt(2050);
  // The fix at 2050 comes at second 602 and passes two kilometres at once, so both get half of the
  // time. Only the last mark is spoken.
  expect(shown.splits).toEqual([301, 301]);
  expect(said.at(-1)).toMatch(/^Kilometer 2\. /);
});

it('guides through steps of time and distance', () => {
  const guide = [
    step({ label: 'Warm-up' }),
    step({ label: 'Fast', kind: 'distance', target: 300, paceLo: 240, paceHi: 250 }),
    step({ label: 'Jog', target: 30 }),
  ];
  const { run, go, wait, said, shown } = playRun({ splits: false }, guide);
  run.beginRun(true);
  go(0, 480);
  wait(35);
  // At 3 m/s the pace is about 333 seconds a kilometre, slower than 250 plus the tolerance of 8.
  // The fast step begins at second 60 and 174 metres, and ends at 474 metres, second 158. Alerts
  // are 45 seconds apart, so they fall at 60, 105 and 150.
  expect(said).toEqual([
    'Starting session. Warm-up.',
    'Fast at 4:00 to 4:10 per kilometer',
    'Pick it up a little — you are behind target pace.',
    'Pick it up a little — you are behind target pace.',
    'Pick it up a little — you are behind target pace.',
    'Jog',
    'Session structure complete. Cool down and finish when ready.',
  ]);
  expect(shown).toMatchObject({ stepIndex: 3, stats: { guideProgress: 0 } });
});

it('goes by the interval that was chosen on the way', () => {
  const settings = { feedbackKm: 0.5 };
  const { run, go, said } = playRun(settings);
  run.beginRun(true);
  go(0, 1600);
  settings.feedbackKm = 1;
  go(1602, 2700);
  settings.feedbackKm = 0.5;
  go(2700, 3100);
  // Nothing is said of 2.5 kilometres: when the shorter interval comes back at 2700 metres, that
  // mark already lies behind.
  expect(said).toEqual([
    expect.stringMatching(/^0.5 kilometers. 5:3/),
    expect.stringMatching(/^Kilometer 1. 5:3/),
    expect.stringMatching(/^1.5 kilometers. 5:3/),
    expect.stringMatching(/^Kilometer 2. 5:3/),
    expect.stringMatching(/^Kilometer 3. 5:3/),
  ]);
});

it('tells the same of a run whose fixes come late and in bundles, by a clock that goes wrong', () => {
  const guide = [step({ label: 'Warm up', target: 200 }), step({ label: 'Faster', kind: 'distance', target: 600 })];
  const inFront = playRun({ feedbackKm: 0.5, autoPause: true }, guide);
  inFront.run.beginRun();
  inFront.go(0, 1500);

  const away = playRun({ feedbackKm: 0.5, autoPause: true }, guide);
  away.run.beginRun();
  // These fixes are dated 90 seconds behind the phone. The first sets that as the least delay, and
  // what a later one has beyond it is lateness: the fix at 6 metres arrives at second 30 but
  // counts for second 2.
  const takeFix = (metres: number) =>
    away.run.handleFix({
      timestamp: START + (metres / 3) * 1000 - 90_000,
      coords: { latitude: metres / M_PER_DEG, longitude: 0, accuracy: 5, speed: 3 },
    });
  takeFix(0);
  for (let metres = 6; metres <= 1500; metres += 6) {
    if (metres % 90 === 6) away.rest(30);
    takeFix(metres);
  }
  expect(away.said).toEqual(inFront.said);
  expect(away.run.state.splits).toEqual(inFront.run.state.splits);
  expect(away.shown.stats).toMatchObject({ currentPace: inFront.shown.stats!.currentPace });

  // Whoever comes back to the app isn't told that they stood.
  away.run.runTick();
  expect(away.run.state.phase).toBe('running');
});

it('takes the same time when the clock is set back on the way, by which the fixes are dated as well', () => {
  const { run, wait, shown } = playRun();
  run.beginRun();
  for (let metres = 0; metres <= 2400; metres += 6) {
    const setBackMs = metres > 900 ? 3_600_000 : 0;
    const coords = { latitude: metres / M_PER_DEG, longitude: 0, accuracy: 5, speed: 3 };
    run.handleFix({ timestamp: START + (metres / 3) * 1000 - setBackMs, coords });
    // The hour back makes the run measure its least delay afresh. With the old one, the fix at 906
    // metres would seem an hour late and the time would fall to 0.
    expect(run.state.elapsedS).toBe(metres / 3);
    wait(2);
  }
  expect(shown.splits).toEqual([334, 334]);
});

it('keeps hours of way as light as the first minutes', () => {
  const { run, fixAt, wait, shown } = playRun();
  run.beginRun();
  for (let metres = 0; metres < 45_000; metres += 6) {
    fixAt(metres);
    wait(2);
  }
  // With a fix each 6 metres, the route passes 6000 points once, is thinned to about half and
  // takes points at least 10 metres apart from there on.
  expect(run.state.routeSpacingM).toBe(10);
  expect(run.state.route.length).toBeLessThan(6000);
  expect(run.state.paceWindow.length).toBeLessThan(30);
  expect(shown.route!.at(-1)![0] * M_PER_DEG).toBeGreaterThan(44_900);
});
