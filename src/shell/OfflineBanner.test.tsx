/*
 * Checks when the banner appears, what it says and when it goes. The connection is mocked, while
 * the queue and the record of what isn't kept are the real stores, set directly. Faked time shows
 * the difference between what appears at once and what has to last a moment first.
 */
import { act, render, screen } from '@testing-library/react';

import * as connectivity from '@/core/connectivity';
import { useSocialOutbox } from '@/core/queue/state';
import { noteKept } from '@/core/unkept';

import { OfflineBanner } from './OfflineBanner';

const OFFLINE = "You're offline — your posts, likes and comments will send when you reconnect";

const isOnline = jest.spyOn(connectivity, 'useIsOnline');
/**
 * The entries are empty objects, as the banner needs just their number.
 */
const wait = (count: number) => act(() => useSocialOutbox.setState({ entries: Array(count).fill({}) }));
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));
const text = () => screen.queryByRole('status')?.textContent;

beforeEach(() => {
  jest.useFakeTimers();
  isOnline.mockReturnValue(true);
  useSocialOutbox.setState({ entries: [], isKept: true });
});
afterEach(() => jest.useRealTimers());

it('says at once that the device is offline, and afterwards what is being sent', () => {
  const { rerender } = render(<OfflineBanner />);
  expect(text()).toBeUndefined();
  isOnline.mockReturnValue(false);
  rerender(<OfflineBanner />);
  expect(text()).toBe(OFFLINE);

  // Queued while the banner already stands, so after reconnecting the text changes at once, with
  // no new wait.
  wait(3);
  isOnline.mockReturnValue(true);
  rerender(<OfflineBanner />);
  expect(text()).toBe('Syncing 3 changes…');
  wait(1);
  expect(text()).toBe('Syncing 1 change…');
  wait(0);
  expect(text()).toBeUndefined();
});

it('asks to keep the app open while something is in memory only', () => {
  render(<OfflineBanner />);
  wait(1);
  act(() => useSocialOutbox.setState({ isKept: false }));
  pass(1_000);
  expect(text()).toBe('Phone full — keep the app open until all is sent');
  // An empty queue isn't enough here: the banner stays until the queue is kept again as well.
  wait(0);
  act(() => useSocialOutbox.setState({ isKept: true }));
  expect(text()).toBeUndefined();
  // A second source of the same warning, apart from the queue. The banner had gone, so the wait
  // starts over.
  act(() => noteKept('messages', false));
  expect(text()).toBeUndefined();
  pass(1_000);
  expect(text()).toContain('keep the app open');
  act(() => noteKept('messages', true));
  expect(text()).toBeUndefined();
});

it('moves no screen for what is sent within a moment', () => {
  render(<OfflineBanner />);
  wait(1);
  // 300 ms is less than the banner's patience of 700. The 2000 that follow prove that the timer
  // was stopped and not merely late.
  pass(300);
  wait(0);
  pass(2_000);
  expect(text()).toBeUndefined();
  wait(2);
  expect(text()).toBeUndefined();
  pass(1_000);
  expect(text()).toBe('Syncing 2 changes…');
});
