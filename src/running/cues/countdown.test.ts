/*
 * Tests the countdown with fake timers and a voice whose speech starts only when the test says so.
 * That separates the moment a text is requested from the moment it is heard, which is where late
 * callbacks can go wrong.
 */
import { showPage } from '@/testing/beAway';

import { startCountdown } from './countdown';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** A voice that begins each text when it is told to. */
function createSlowVoice() {
  // Holds the requested texts in order; calling an entry's `begin` plays the part of the speech
  // engine starting it.
  const waiting: { text: string; begin?: () => void }[] = [];
  return { waiting, speak: (text: string, begin?: () => void) => void waiting.push({ text, begin }) };
}

it('shows each number as it is said, and starts one run', () => {
  const events: (number | string)[] = [];
  const { waiting, speak } = createSlowVoice();
  startCountdown({ speak }, 2, { onCount: (seconds) => events.push(seconds), onGo: () => events.push('go') });
  // "2" has been requested but not begun, so no number may be shown yet.
  expect(events).toEqual([]);
  waiting[0]!.begin!();
  jest.advanceTimersByTime(10_000);
  expect(waiting.map(({ text }) => text)).toEqual(['2', '1', 'Go!']);
  waiting[2]!.begin!();
  // Too late: the run is under way.
  waiting[1]!.begin!();
  expect(events).toEqual([2, 'go']);
});

it('calls nobody after it was stopped', () => {
  const onGo = jest.fn();
  const { waiting, speak } = createSlowVoice();
  const stop = startCountdown({ speak }, 1, { onCount: onGo, onGo });
  jest.advanceTimersByTime(1000);
  stop();
  // Both "1" and "Go!" were requested before the stop, and neither may report back after it.
  waiting.forEach(({ begin }) => begin!());
  expect(onGo).not.toHaveBeenCalled();
});

it('begins at once without a countdown', () => {
  const onGo = jest.fn();
  startCountdown(createSlowVoice(), 0, { onCount: jest.fn(), onGo });
  expect(onGo).toHaveBeenCalledTimes(1);
});

it('ends when the phone is locked, where no timer would end it', () => {
  const onGo = jest.fn();
  const { waiting, speak } = createSlowVoice();
  startCountdown({ speak }, 3, { onCount: jest.fn(), onGo });
  showPage('hidden');
  expect([onGo.mock.calls.length, waiting.map(({ text }) => text)]).toEqual([1, ['3', 'Go!']]);
  showPage('visible');
  // A second departure checks that the countdown no longer listens to the app's state.
  showPage('hidden');
  jest.advanceTimersByTime(10_000);
  expect(onGo).toHaveBeenCalledTimes(1);
});
