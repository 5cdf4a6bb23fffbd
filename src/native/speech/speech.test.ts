import { speech } from './index.web';

class Utterance {
  onstart?: () => void;
  onerror?: () => void;
  constructor(readonly text: string) {}
}

let said: Utterance[] = [];
beforeEach(() => {
  jest.useFakeTimers();
  said = [];
  Object.assign(window, {
    SpeechSynthesisUtterance: Utterance,
    speechSynthesis: { speak: (utterance: Utterance) => said.push(utterance) },
  });
});
afterEach(() => jest.useRealTimers());

it.each<[string, (utterance: Utterance) => void]>([
  ['begins and breaks off', (utterance) => (utterance.onstart!(), utterance.onerror!())],
  ['fails', (utterance) => utterance.onerror!()],
  ['is never heard of again', () => jest.advanceTimersByTime(1000)],
])('calls back once for a text that %s', (_, happen) => {
  const onBegun = jest.fn();
  speech.speak('3', 1, onBegun);
  expect(onBegun).not.toHaveBeenCalled();
  happen(said[0]!);
  jest.advanceTimersByTime(5000);
  expect(onBegun).toHaveBeenCalledTimes(1);
});
