/*
 * Runs the hook with fake timers against the message store, whose loading and sending actions are
 * replaced by mocks. Focus is imitated by an effect: raising `mockVisit` and drawing again runs
 * its cleanup and then the effect, as if another screen had come and gone.
 */
import { act, renderHook } from '@testing-library/react';

import { lifecycle } from '@/native/lifecycle';
import { startOver } from '@/testing/startOver';

import { useMessageStore } from '../store';
import { useConversationFocus } from './useConversationFocus';

/**
 * The factory below is hoisted above the imports; Jest lets it refer to outer variables only when
 * their names begin with `mock`.
 */
const { useEffect: mockUseEffect } = jest.requireActual<typeof import('react')>('react');
/** Goes up when another screen has covered the conversation and is gone again. */
let mockVisit = 1;
jest.mock('expo-router', () => ({
  useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect, mockVisit]),
}));

const actions = {
  loadConversations: jest.fn(async () => true),
  readNewest: jest.fn(async () => {}),
  flushOutbox: jest.fn(async () => {}),
};
const onLeave = jest.fn();
const open = () => renderHook(() => useConversationFocus('a', onLeave));
/**
 * Counts the reads within one minute: two at an interval of 30 seconds.
 */
const polls = async () => {
  const before = actions.readNewest.mock.calls.length;
  await act(() => jest.advanceTimersByTimeAsync(60_000));
  return actions.readNewest.mock.calls.length - before;
};

beforeEach(() => {
  startOver();
  jest.useFakeTimers();
  jest.clearAllMocks();
  // This merges, so `setActiveConversation` stays the store's own and the tests can look at the id
  // it sets.
  useMessageStore.setState(actions);
});
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

it('is the conversation on screen until another one has taken its place', () => {
  const { unmount } = open();
  expect(useMessageStore.getState().activeConversationId).toBe('a');
  expect(actions.loadConversations).toHaveBeenCalledTimes(1);
  expect(actions.flushOutbox).toHaveBeenCalledTimes(1);
  // The next conversation comes to the front before this one goes; the cleanup must then leave the
  // new id alone.
  useMessageStore.getState().setActiveConversation('b');
  unmount();
  expect(onLeave).toHaveBeenCalledTimes(1);
  expect(useMessageStore.getState().activeConversationId).toBe('b');
});

it('reads what came while another screen lay over it', () => {
  const { rerender } = open();
  // The first visit leaves reading to others; only a cleanup marks the conversation as left.
  expect(actions.readNewest).not.toHaveBeenCalled();
  mockVisit += 1;
  rerender();
  expect(actions.readNewest.mock.calls).toEqual([['a']]);
});

it('asks for messages every 30 seconds while the socket is away and somebody looks', async () => {
  const { unmount } = open();
  expect(await polls()).toBe(2);
  // The interval goes on behind another app, but each tick skips its read.
  const behind = jest.spyOn(lifecycle, 'current').mockReturnValue('background');
  expect(await polls()).toBe(0);
  behind.mockRestore();
  act(() => useMessageStore.getState().setRealtimeConnected(true));
  expect(await polls()).toBe(0);
  act(() => useMessageStore.getState().setRealtimeConnected(false));
  expect(await polls()).toBe(2);
  unmount();
  expect(await polls()).toBe(0);
});
