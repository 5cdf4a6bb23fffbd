/*
 * Checks when typing signals go out, on a fake clock that starts at 0. The mocked connection notes
 * each signal with its time while `isOpen` holds, and returns `isOpen` as the answer whether it
 * was sent.
 */
import { sendMessageTyping } from '../realtime/connection';
import { createTypingSignals } from './typingSignals';

jest.mock('../realtime/connection', () => ({ sendMessageTyping: jest.fn() }));
const say = jest.mocked(sendMessageTyping);

let said: [number, 'start' | 'stop'][];
let isOpen: boolean;

beforeEach(() => {
  jest.useFakeTimers({ now: 0 });
  say.mockClear();
  said = [];
  isOpen = true;
  say.mockImplementation((_, isTyping) => {
    if (isOpen) said.push([Date.now(), isTyping ? 'start' : 'stop']);
    return isOpen;
  });
});
afterEach(() => jest.useRealTimers());

it('repeats that somebody types every two seconds, and says when they pause', () => {
  const typing = createTypingSignals('a');
  for (let time = 0; time <= 5000; time += 500) {
    typing.change('words');
    jest.advanceTimersByTime(500);
  }
  jest.advanceTimersByTime(10_000);
  // The last change comes at 5000, and the pause of 2500 ms counts from there: 7500.
  expect(said).toEqual([
    [0, 'start'],
    [2000, 'start'],
    [4000, 'start'],
    [7500, 'stop'],
  ]);
});

it('stops at once when everything is deleted, and has nothing to stop afterwards', () => {
  const typing = createTypingSignals('a');
  typing.change('words');
  typing.change('  ');
  // The blank text has already stopped it, so this adds no second stop.
  typing.stop();
  jest.advanceTimersByTime(10_000);
  expect(said).toEqual([
    [0, 'start'],
    [0, 'stop'],
  ]);
});

it('says nothing of what nobody heard, and tries again with the next letter', () => {
  const typing = createTypingSignals('a');
  isOpen = false;
  typing.change('w');
  typing.stop();
  expect(say).toHaveBeenCalledTimes(1);
  typing.change('wo');
  isOpen = true;
  typing.change('wor');
  // A failed start isn't remembered as told, so the next letter needn't wait 2000 ms.
  expect(said).toEqual([[0, 'start']]);
});
