/*
 * Puts requests straight into the store and reads the banner's text while fake time passes. Each
 * request expires relative to the moment it is built, so the order of pass and know decides how
 * many minutes are left. The path is a variable that a test can set before it renders.
 */
import { act, render, screen } from '@testing-library/react';

import { startOver } from '@/testing/startOver';

import type { PendingDeviceLinkSummary } from '../records';
import { useDeviceLinkStore } from '../store';
import { DeviceLinkReviewBanner } from './DeviceLinkReviewBanner';

/**
 * Jest lets a hoisted mock factory refer to an outer variable only if its name begins with "mock".
 */
let mockPath = '/workouts';
jest.mock('expo-router', () => ({ usePathname: () => mockPath, router: {} }));

const request = (id: string, seconds: number): PendingDeviceLinkSummary => ({
  id,
  status: 'pending',
  deviceId: id,
  installationId: id,
  platform: 'android',
  expiresAt: new Date(Date.now() + seconds * 1000).toISOString(),
  createdAt: '',
  updatedAt: '',
  route: `/link/${id}`,
});

beforeEach(() => {
  jest.useFakeTimers();
  startOver(1);
  mockPath = '/workouts';
});
afterEach(() => jest.useRealTimers());

const know = (...pendingRequests: PendingDeviceLinkSummary[]) =>
  act(() => useDeviceLinkStore.setState({ viewerUserId: 1, pendingRequests, lastSyncedAt: Date.now() }));
const show = (viewerUserId: number) => render(<DeviceLinkReviewBanner enabled viewerUserId={viewerUserId} />);
const pass = (seconds: number) => act(() => jest.advanceTimersByTime(seconds * 1000));
const text = () => screen.queryByRole('button')?.textContent ?? '';

test('announces the newest, with the minutes left and how many wait besides, until it expires', () => {
  show(1);
  pass(3600);
  know(request('a', 61), request('b', 600), request('c', 600));
  expect(text()).toContain('Android device · Review within 2 min · +2 more');
  // Two steps, because the clock sets its next timer only after act has rendered. In one step of
  // 62 seconds, 'a' would still be announced.
  for (const seconds of [60, 2]) pass(seconds);
  expect(text()).toContain('Review within 9 min · +1 more');
  pass(60);
  // The clock last ticked before this end, so it is lastSyncedAt that shows it has passed.
  know(request('b', -1));
  expect(text()).toBe('');
});

test('is silent about the request on screen, and about those of another user', () => {
  mockPath = '/link/a';
  know(request('a', 60), request('b', 30));
  show(1);
  // Request 'a' is on screen, so only 'b' counts and no "+1 more" stands before the button's
  // label.
  expect(text()).toMatch(/Review within 1 minReview$/);
  show(2);
  // The second render stands beside the first, so the one button left belongs to user 1.
  expect(screen.getAllByRole('button')).toHaveLength(1);
});
