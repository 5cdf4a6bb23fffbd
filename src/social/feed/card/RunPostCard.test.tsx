/*
 * Drives the whole card through clicks on its rendered output and checks what reaches the
 * callbacks and the router. The clock is faked because a single tap acts only after the wait for a
 * second one has run out. The cases cover telling one tap from two, a button pressed during that
 * wait, a row reused for another post, and the ageing time line.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { normalizePost, type ActivityPostCard } from '../records';
import { RunPostCard } from './RunPostCard';

/**
 * Jest lifts the mock above this line and lets its factory use outer variables only if their names
 * begin with "mock". It is read when useRouter is called, by which time it has its value.
 */
const mockPush = jest.fn();
jest.mock('expo-router', () => ({ useRouter: () => ({ push: mockPush }) }));

/**
 * Two splits are given because the card shows that section only from two upwards.
 */
const postOf = (id: string, about: Partial<ActivityPostCard> = {}) =>
  normalizePost({
    id,
    kind: 'run',
    runId: id,
    username: 'ana',
    caption: 'Windy',
    distanceKm: '5.20',
    splits: [300, 330],
    ...about,
  });

const onLike = jest.fn();
const onComments = jest.fn();
const card = (post: ActivityPostCard) => (
  <RunPostCard post={post} onLike={onLike} onComments={onComments} onLongPress={() => {}} />
);
const tap = () => fireEvent.click(screen.getByText('Windy'));

beforeEach(() => {
  jest.useFakeTimers();
  mockPush.mockClear();
  onLike.mockClear();
});
afterEach(() => jest.useRealTimers());

it('opens by one tap and gives kudos by two, which never takes them back', () => {
  const { rerender } = render(card(postOf('1')));
  tap();
  act(() => jest.advanceTimersByTime(300));
  expect(mockPush.mock.calls).toEqual([['/activity/1']]);

  tap();
  tap();
  act(() => jest.advanceTimersByTime(300));
  expect(onLike).toHaveBeenCalledTimes(1);

  // The same post now comes back as liked. Two more taps leave the count at 1, so a double tap
  // doesn't call onLike again.
  rerender(card(postOf('1', { likedByMe: true })));
  tap();
  tap();
  act(() => jest.advanceTimersByTime(300));
  expect(onLike).toHaveBeenCalledTimes(1);
  expect(mockPush).toHaveBeenCalledTimes(1);
});

it('opens only what was pressed last, when a tap on it is followed by one on a button', () => {
  render(card(postOf('1')));
  tap();
  const comments = screen.getByRole('button', { name: 'Comments' });
  // The full press is sent, since a click alone lacks the mouse-down through which the card learns
  // of a touch on its buttons.
  for (const step of [fireEvent.mouseDown, fireEvent.mouseUp, fireEvent.click]) step(comments);
  act(() => jest.advanceTimersByTime(300));
  expect(onComments).toHaveBeenCalledTimes(1);
  expect(mockPush).not.toHaveBeenCalled();
});

it('starts afresh when its row goes to another post', () => {
  const { rerender } = render(card(postOf('1')));
  const splits = () => screen.getByRole('button', { name: 'Splits' }).getAttribute('aria-expanded');
  fireEvent.click(screen.getByRole('button', { name: 'Splits' }));
  // This tap is still waiting when the row changes hands, so it must open neither post.
  tap();
  expect(splits()).toBe('true');
  rerender(card(postOf('2')));
  act(() => jest.advanceTimersByTime(300));
  expect(splits()).toBe('false');
  expect(mockPush).not.toHaveBeenCalled();
});

it('goes on telling how old it is while nothing else about it changes', () => {
  render(card(postOf('1', { kind: 'text', createdAt: new Date().toISOString() })));
  screen.getByText('posted just now');
  // Ten hours in milliseconds. Nothing is rendered again from outside, so the new text can only
  // come from the card's own timer.
  act(() => jest.advanceTimersByTime(10 * 3_600_000));
  screen.getByText('posted 10h ago');
});
