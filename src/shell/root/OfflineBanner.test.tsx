/*
 * Plays through the states of the banner and the syncing tag by setting the stores they read, with
 * a fake clock for their delays. Both are drawn together and share the role 'status', so `text()`
 * reads whichever is there and would throw if both were shown at once.
 */
import { act, render, screen } from '@testing-library/react';

import * as connectivity from '@/core/connectivity';
import { useSocialOutbox } from '@/core/queue/state';
import { noteKept } from '@/core/unkept';
import { sqlite } from '@/native/sqlite';

import { OfflineBanner, SyncingTag } from './OfflineBanner';

const OFFLINE = "You're offline — your posts, likes and comments will send when you reconnect";

const isOnline = jest.spyOn(connectivity, 'useIsOnline');
const Banners = () => (
  <>
    <OfflineBanner />
    <SyncingTag />
  </>
);
/**
 * Only the number of entries matters here, so they are all one empty object.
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
  const { rerender } = render(<Banners />);
  expect(text()).toBeUndefined();
  isOnline.mockReturnValue(false);
  rerender(<Banners />);
  expect(text()).toBe(OFFLINE);

  wait(3);
  pass(5_000);
  // The tag's three seconds also ran while offline, so it shows at once on reconnecting.
  isOnline.mockReturnValue(true);
  rerender(<Banners />);
  expect(text()).toBe('Syncing 3 changes…');
  wait(1);
  expect(text()).toBe('Syncing 1 change…');
  wait(0);
  expect(text()).toBeUndefined();
});

it('asks to keep the app open while something is in memory only', () => {
  render(<Banners />);
  wait(1);
  act(() => useSocialOutbox.setState({ isKept: false }));
  pass(1_000);
  expect(text()).toBe('Phone full — keep the app open until all is sent');
  wait(0);
  act(() => useSocialOutbox.setState({ isKept: true }));
  expect(text()).toBeUndefined();
  // Something unkept outside the outbox counts as well, and again only after 700 ms, hence nothing
  // at first.
  act(() => noteKept('messages', false));
  expect(text()).toBeUndefined();
  pass(1_000);
  expect(text()).toContain('keep the app open');
  act(() => noteKept('messages', true));
  expect(text()).toBeUndefined();
});

it('does not call a phone full whose browser keeps nothing', async () => {
  jest.spyOn(sqlite, 'canKeep').mockResolvedValueOnce(false);
  render(<Banners />);
  // An async act lets the answer of `canKeep` arrive before the banner is read; without it the
  // text would still blame the phone.
  await act(async () => useSocialOutbox.setState({ isKept: false }));
  pass(1_000);
  expect(text()).toBe('This window saves nothing — keep it open until all is sent');
});

it('says what the server keeps waiting once it takes long, and moves no screen for it', () => {
  render(<Banners />);
  wait(1);
  pass(2_000);
  // Emptying the queue stops the timer. The next two seconds of waiting therefore start from zero,
  // and the tag comes only in the step after them, at four.
  wait(0);
  pass(5_000);
  expect(text()).toBeUndefined();
  wait(2);
  pass(2_000);
  expect(text()).toBeUndefined();
  pass(2_000);
  expect(text()).toBe('Syncing 2 changes…');
  // The status view's parent carries the position: absolute, so that it pushes nothing down, and
  // without pointer events, so that taps pass through.
  const { position, pointerEvents } = getComputedStyle(screen.getByRole('status').parentElement!);
  expect([position, pointerEvents]).toEqual(['absolute', 'none']);
});
