import { FakeSocket } from '@/testing/fakeSocket';

import { keepLine } from './line';

const newest = () => FakeSocket.all.at(-1)!;

let visibility: 'visible' | 'hidden';
function turn(to: typeof visibility) {
  visibility = to;
  document.dispatchEvent(new Event('visibilitychange'));
}

let heard: jest.Mock;
let end: () => void;
beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(document, 'visibilityState', 'get').mockImplementation(() => visibility);
  Object.assign(globalThis, { WebSocket: FakeSocket });
  FakeSocket.all = [];
  visibility = 'visible';
  heard = jest.fn();
  end = keepLine('ws://a.test/', heard);
});
afterEach(() => {
  end();
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('says at its beginning and at each change whether somebody can see the tab', () => {
  turn('hidden');
  newest().open();
  turn('visible');
  expect(newest().sent).toEqual([{ visible: false }, { visible: true }]);
});

it('comes back after ever longer times, and at once when somebody looks', () => {
  for (const wait of [1000, 2000, 4000]) {
    newest().close();
    const { length } = FakeSocket.all;
    jest.advanceTimersByTime(wait - 1);
    expect(FakeSocket.all).toHaveLength(length);
    jest.advanceTimersByTime(1);
    expect(FakeSocket.all).toHaveLength(length + 1);
  }
  newest().close();
  turn('visible');
  expect(FakeSocket.all).toHaveLength(5);
  jest.advanceTimersByTime(60_000);
  expect(FakeSocket.all).toHaveLength(5);

  // One that has held for long was a good one.
  newest().open();
  jest.advanceTimersByTime(31_000);
  newest().close();
  jest.advanceTimersByTime(1000);
  expect(FakeSocket.all).toHaveLength(6);
});

it('hears nothing more once it is ended', () => {
  newest().open();
  newest().hear({ messageId: 'a' });
  end();
  jest.advanceTimersByTime(60_000);
  turn('hidden');
  expect(heard.mock.calls).toEqual([[{ messageId: 'a' }]]);
  expect(FakeSocket.all).toHaveLength(1);
});
