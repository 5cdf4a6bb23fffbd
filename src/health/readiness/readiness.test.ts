/*
 * Covers readiness from the server's answer to what is shown: the hero's state, the choice of
 * note, the wording of the tiles, the parsing of the history and the store's handling of failed
 * loads. The first tests call plain functions. The last two drive the shared store against a fake
 * server, where the order of answers matters, because each load starts from what the one before
 * has left.
 */
import { sentRequests, server } from '@/native/http/fake';
import { json, noAnswer } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { deriveHeroState } from './heroState';
import { historyFromAnswer, readinessFromAnswer, type ReadinessComponent } from './records';
import { useReadinessStore } from './store';
import { fmtSleep, tileDetail, vetoText } from './wellness/texts';

/**
 * daysHave is unknown so that a case can leave it undefined, as an answer might.
 */
const learning = (reason: string, daysHave: unknown, daysNeed?: number) => ({ reason, daysHave, daysNeed });

// States are matched in part, so a case lists just the fields it is about. In the last case
// neither signal counts: one needs 0 days, the other has 3 of 7 and isn't building.
test.each<[string, unknown, object]>([
  ['nothing', null, { kind: 'none' }],
  ['a number', 7, { kind: 'none' }],
  ['a score of 0', { score: 0 }, { kind: 'scored', score: 0, band: 'neutral', label: 'Ready', confidence: 'low' }],
  ['a score that is a text', { score: '80' }, { kind: 'none' }],
  [
    'two signals on their way',
    { components: { hrv: learning('building baseline', 3, 7), rhr: learning('building', 5, 7), load: null } },
    { kind: 'building', daysHave: 5, daysNeed: 7 },
  ],
  ['more days than needed', { components: { a: learning('building', 9, 7) } }, { kind: 'building', daysHave: 7 }],
  [
    'a usual that is known, without the last nights',
    { components: { a: learning('no night', 20, 7) } },
    { kind: 'missing' },
  ],
  ['no days yet', { components: { a: learning('building', undefined, 7) } }, { kind: 'building', daysHave: 0 }],
  ['no need', { components: { a: learning('building', 3, 0), b: learning('no data', 3, 7) } }, { kind: 'none' }],
])('the hero makes of %s', (_, block, state) => expect(deriveHeroState(block)).toMatchObject(state));

// The order of the sports doesn't matter: running anywhere in the list puts the running note
// first. An empty note gives way to the other one, and two empty ones give null.
test.each([
  [['weightlifting', 'running'], 'Run.', 'Lift.', 'Run.'],
  [[], 'Run.', 'Lift.', 'Lift.'],
  [['mixed'], '', 'Lift.', 'Lift.'],
  [['cycling'], '', '', null],
])('advises %j', (sports, runningNote, liftingNote, note) =>
  expect(deriveHeroState({ score: 1, runningNote, liftingNote }, sports)).toMatchObject({ note }),
);

/**
 * Goes through the real parser, which fills absent details with null. The score of 50 is needed,
 * because a component without a score is dropped and index 0 would be empty.
 */
const signal = (key: string, details: Partial<ReadinessComponent>) =>
  tileDetail(readinessFromAnswer({ components: { [key]: { score: 50, ...details } } }).components[0]!);

// Several cases sit on a rounding edge. 479.6 minutes must be rounded before it is split into
// hours, giving 8h 00m and not 7h 60m. Loads of 1.5 and 1.51 both read 1.5×, yet get different
// words, so the limit is compared with the unrounded value.
test.each<[string, Partial<ReadinessComponent>, string]>([
  ['hrv', { z: -1 }, 'well below your usual — recover'],
  ['hrv', { z: 0.4 }, 'above your usual — good sign'],
  ['hrv', {}, ''],
  ['rhr', { deltaBpm: 1.4 }, 'right at your usual'],
  ['rhr', { deltaBpm: -1.5 }, '2 beats below your usual'],
  ['load', { acwr: 1.5 }, 'ramping fast — 1.5× your usual week'],
  ['load', { acwr: 1.51 }, 'spiking — 1.5× your usual week'],
  ['sleep', { lastNightMin: 479.6, debt7dHours: 3.26 }, '8h 00m last night · 3.3h short this week'],
  ['sleep', { lastNightMin: 425, debt7dHours: 0.2 }, '7h 05m last night'],
  ['sleep', { nightBeforeMin: 425 }, '7h 05m the night before'],
])('explains %s of %j', (key, details, text) => expect(signal(key, details)).toBe(text));

test('writes what it has no words for', () => {
  expect(fmtSleep(0)).toBe('0h 00m');
  expect(vetoText('Low_fuel')).toBe('Low fuel');
});

test('leaves out days of which nothing is known', () => {
  const days = [
    { date: 'a', restingHr: null },
    { date: 'b', sleepMinutes: 400 },
  ];
  const scores = [
    { date: 'a', score: null },
    { date: 'b', score: 0 },
  ];
  // Day "a" goes from both lists since it holds just nulls, while a score of 0 stays. Signals that
  // day "b" doesn't mention come back as null.
  const history = historyFromAnswer({ scores, days });
  expect(history.scores).toEqual([{ date: 'b', score: 0 }]);
  expect(history.days).toEqual([{ date: 'b', sleepMinutes: 400, restingHr: null, hrvRmssdMs: null }]);
});

test('tells a lost connection from a missing score, and shows what the device kept of today', async () => {
  startOver();
  const { loadReadiness } = useReadinessStore.getState();
  server.answer = noAnswer;
  await loadReadiness();
  // readiness is null as a whole here; further down it is an object whose score is null, which
  // means that the server did answer.
  expect(useReadinessStore.getState()).toMatchObject({ readiness: null, hasFailed: true });

  server.answer = () => json({ score: null });
  await loadReadiness();
  expect(useReadinessStore.getState()).toMatchObject({ readiness: { score: null }, hasFailed: false });
  server.answer = noAnswer;
  await loadReadiness();
  // The load has failed again, but today's kept answer stands in for it, so it isn't reported as a
  // failure.
  expect(useReadinessStore.getState()).toMatchObject({ readiness: { score: null }, hasFailed: false });
  expect(sentRequests[0]!.url).toMatch(/readiness\/$/);
});

test("yesterday's score isn't today's", async () => {
  // Just the date is faked. The listed timers stay real, so asynchronous work can still finish
  // without a test that moves the clock.
  jest.useFakeTimers({
    now: new Date(2027, 0, 4, 8),
    doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate', 'setTimeout'],
  });
  server.answer = () => json({ score: 82 });
  await useReadinessStore.getState().loadReadiness();
  // One day on, at the same hour: the 82 kept on January 4 must no longer stand in when the load
  // fails.
  jest.setSystemTime(new Date(2027, 0, 5, 8));
  server.answer = noAnswer;
  jest.spyOn(console, 'error').mockImplementation();
  await useReadinessStore.getState().loadReadiness();
  expect(useReadinessStore.getState()).toMatchObject({ readiness: null, hasFailed: true });
  jest.useRealTimers();
});
