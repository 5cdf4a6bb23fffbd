/*
 * Mounts the viewer's upkeep for somebody who is logged in, and looks at what it fetches and when.
 * One test lets the fake server fail before it answers, the other counts how often a tab's badge
 * is refreshed.
 */
import { act, render } from '@testing-library/react';

import { useNavPrefsStore } from '@/core/navPrefs/store';
import { useProfileStore } from '@/core/profile/store';
import { useAuthStore } from '@/core/session/store';
import { sentRequests, server } from '@/native/http/fake';
import { beAway } from '@/testing/beAway';

import { tabBadges } from '../registry';
import { useViewerUpkeep } from './useViewerUpkeep';

function Upkeep() {
  useViewerUpkeep();
  return null;
}

test('what bad reception kept back at the start comes later, and is asked for no more once it is there', async () => {
  jest.useFakeTimers();
  jest.spyOn(console, 'error').mockImplementation(() => {});
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  server.answer = () => ({ status: 503, body: '' });
  useAuthStore.setState({ isLoggedIn: true, refreshToken: 'r1' });
  render(<Upkeep />);
  await act(() => jest.advanceTimersByTimeAsync(10_000));
  expect(useProfileStore.getState().username).toBeNull();

  // The same body answers every request, and fills both stores: `username` the profile,
  // `navigationTabs` the tabs.
  server.answer = () => ({ status: 200, body: '{"id":1,"username":"ana","navigationTabs":["notes"]}' });
  await act(() => jest.advanceTimersByTimeAsync(60_000));
  expect(useProfileStore.getState().username).toBe('ana');
  expect(useNavPrefsStore.getState().tabs).toEqual(['notes']);

  // Emptied in place, so that only requests of the following minute can appear in it.
  sentRequests.length = 0;
  await act(() => jest.advanceTimersByTimeAsync(60_000));
  expect(sentRequests).toEqual([]);
  jest.useRealTimers();
});

test('whoever is back after a while sees at once what another phone has read', () => {
  useAuthStore.setState({ isLoggedIn: true, refreshToken: 'r1' });
  const refresh = jest.fn(async () => {});
  // Joins the registry before the render, because the first refresh comes with the mount.
  tabBadges.add({ tab: 'messages', useCount: () => 0, refresh });
  render(<Upkeep />);
  expect(refresh).toHaveBeenCalledTimes(1);
  // An hour away, in milliseconds, brings exactly one more refresh.
  beAway(3_600_000);
  expect(refresh).toHaveBeenCalledTimes(2);
});
