/*
 * Tests the running dashboard as a whole, with the real stores running against a fake server. The
 * router, the today segment and the share sheet are replaced, so the tests steer by route
 * parameters and server answers and look at requests, dialogs and the sheet's props. Loading is
 * asynchronous, hence the `settle` inside `act` before most checks.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import { useAuthStore } from '@/core/session/store';
import { useHealthStore } from '@/health/sync/store';
import { sentRequests, server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { json, settle } from '@/testing/answers';
import { playPhone } from '@/testing/playPhone';
import { startOver } from '@/testing/startOver';

import { useRunningStore } from '../store';
import type { ShareRunSheetProps } from '../widgets/ShareRunSheet';
import { letFeedTakeRuns } from '../sharing';
import { saveLater } from '../unsaved/saveLater';
import { RunningDashboard } from './RunningDashboard';

/**
 * Jest lifts `jest.mock` above the imports and lets its factory use outer variables only if their
 * names begin with "mock".
 */
let mockParams: { shareRunId?: string } = {};
const mockRouter = { setParams: jest.fn(), push: jest.fn() };
jest.mock('expo-router', () => ({
  router: {},
  // Runs as a plain effect, so the screen counts as focused from its first render.
  useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]),
  useLocalSearchParams: () => mockParams,
  useRouter: () => mockRouter,
  useSegments: () => ['(tabs)', 'running'],
}));
jest.mock('./TodaySegment', () => ({ TodaySegment: () => null }));
/**
 * The props of the open sheet. The effect's cleanup empties it on unmount, so undefined means that
 * no sheet is on screen.
 */
let mockSheet: ShareRunSheetProps | undefined;
jest.mock('../widgets/ShareRunSheet', () => ({
  ShareRunSheet(props: ShareRunSheetProps) {
    mockUseEffect(() => {
      mockSheet = props;
      return () => (mockSheet = undefined);
    });
    return null;
  },
}));

const options = { caption: '', showMap: true, showSplits: true, attachments: [] };
const walk = { id: '7', runType: 'walk', distanceM: 3000, source: 'health', externalId: 'w' };

// Each test begins signed in and without a run to share; the stores are set up again before that.
beforeEach(() => {
  startOver();
  useAuthStore.setState({ isLoggedIn: true });
  mockParams = {};
  mockRouter.setParams.mockClear();
});

it('opens the share sheet for the run of a notification once it is loaded, and only once', async () => {
  mockParams = { shareRunId: '7' };
  // At first the server knows no runs, so the id in the parameters matches nothing and the sheet
  // must stay closed.
  server.answer = () => json([]);
  const { rerender } = render(<RunningDashboard />);
  await act(() => settle());
  expect(mockSheet).toBeUndefined();

  server.answer = ({ url }) => json(url.includes('/runs/?') ? [walk] : null);
  await act(() => useRunningStore.getState().fetchRuns(365));
  // The 3000 m of the walk reach the sheet as 3 km.
  expect(mockSheet).toMatchObject({ distanceKm: 3, isWalk: true, hasRoute: true });
  expect(mockRouter.setParams).toHaveBeenCalledWith({ shareRunId: undefined });

  const shareRun = jest.fn().mockResolvedValue(undefined);
  letFeedTakeRuns(shareRun);
  await act(async () => mockSheet!.onPost(options));
  await act(() => settle());
  expect(shareRun).toHaveBeenCalledWith('7', options);
  expect(useDialogStore.getState().config).toMatchObject({
    title: 'Posted',
    message: 'Your walk is on the feed. Your watch has no GPS route for this walk, so it was shared without a map.',
  });
  expect(mockSheet).toBeUndefined();
  // The mocked `setParams` doesn't change `mockParams`, so the id is still there on this render.
  // The sheet stays closed only if the dashboard remembers that it has dealt with it.
  rerender(<RunningDashboard />);
  expect(mockSheet).toBeUndefined();
});

it('shows one segment at a time', async () => {
  server.answer = () => json([]);
  render(<RunningDashboard />);
  await act(() => settle());
  fireEvent.click(screen.getByRole('tab', { name: 'Plan' }));
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('Plan');
  screen.getByText('Start a training plan');
});

it('says below a run that waits for the server that all others are still to come', async () => {
  // Every request fails, so the run saved below stays on the phone and the history remains
  // unknown.
  server.answer = () => json({}, 503);
  render(<RunningDashboard />);
  const date = '2026-05-10';
  await act(async () => {
    await saveLater({ key: 'a', tried: [], request: { date, distance_m: 5000, duration_s: 1500, run_type: 'easy' } });
    await settle();
  });
  fireEvent.click(screen.getByRole('tab', { name: 'History' }));
  screen.getByRole('img', { name: 'Waits for a connection' });
  screen.getByText("Your runs can't be loaded");
});

it('gives a run from the watch its way before it shares it', async () => {
  const start = new Date('2026-05-10T07:00:00').getTime();
  // Two points 0.01 degrees of latitude apart, about 1.11 km, covered in 360 s: that is roughly
  // 324 s per kilometre, the split expected further down.
  const route = [41, 41.01].map((latitude, index) => ({
    latitude,
    longitude: -87,
    time: new Date(start + index * 360_000).toISOString(),
  }));
  const session = {
    startTime: new Date(start).toISOString(),
    endTime: new Date(start + 360_000).toISOString(),
    exerciseType: 56,
    exerciseRoute: { type: 'DATA', route },
    metadata: { id: 'w' },
  };
  const run = { ...walk, runType: 'easy', date: '2026-05-10' };
  const answer = ({ url }: { url: string }) => json(url.includes('/runs/?') ? [run] : null);
  playPhone({ records: { ExerciseSession: [session] }, answer });
  mockParams = { shareRunId: '7' };
  render(<RunningDashboard />);
  await act(() => settle());

  const saved = () => sentRequests.find(({ method }) => method === 'PATCH')?.body;
  // The check sits inside the sharing function, so it proves the order: the route must already
  // have been sent by PATCH when the run goes to the feed.
  const shareRun = jest.fn(async () => expect(saved()).toMatch('"route":[[41,-87],[41.01,-87]],"splits":[324]'));
  letFeedTakeRuns(shareRun);
  await act(async () => mockSheet!.onPost(options));
  await act(() => settle());
  expect(shareRun).toHaveBeenCalled();
  expect(useDialogStore.getState().config).toMatchObject({ title: 'Posted', message: 'Your run is on the feed.' });
});

it('loads what another screen has brought from the watch, and all of the year only after its whole history', async () => {
  server.answer = () => json([]);
  render(<RunningDashboard />);
  await act(() => settle());
  // Forgets the requests of the first load, so that only later ones count.
  sentRequests.length = 0;
  // Takes the recorded requests out as it reads them, so each call reports the day ranges asked
  // for since the previous one.
  const asked = () => sentRequests.splice(0).flatMap(({ url }) => /runs\/\?days=(\d+)/.exec(url)?.[1] ?? []);
  act(() => useHealthStore.setState({ syncing: true, historyImported: true }));
  // A sync that brought nothing new moves `lastSyncAt` as well, yet must not cause a load.
  act(() => useHealthStore.setState({ lastSyncAt: '2026-05-10T07:00:00Z', lastResult: 'Already up to date' }));
  expect(asked()).toEqual([]);
  act(() => useHealthStore.setState({ lastSyncAt: '2026-05-10T07:20:00Z', lastResult: 'Imported 1 new run' }));
  await act(() => settle());
  expect(asked()).toEqual(['31']);

  // Set back first, so that the next update is a change from false to true; that change, together
  // with the imported runs, asks for 365 days instead of 31.
  act(() => useHealthStore.setState({ historyImported: false }));
  const lastResult = 'Imported 90 runs from your history';
  act(() => useHealthStore.setState({ lastSyncAt: '2026-05-10T07:40:00Z', lastResult, historyImported: true }));
  await act(() => settle());
  expect(asked()).toEqual(['365']);
});

it('asks for the plan of the day on which the app comes back', async () => {
  // Fakes the clock but leaves the listed functions real, so pending work goes on without being
  // advanced by hand. Months count from 0: this is 4 May, 22:00 local time.
  jest.useFakeTimers({ now: new Date(2026, 4, 4, 22), doNotFake: ['setTimeout', 'setImmediate', 'nextTick'] });
  const asked = (day: string) => sentRequests.some(({ url }) => url.includes(`/plan/?date=${day}`));
  render(<RunningDashboard />);
  await act(() => settle());
  expect(asked('2026-05-04')).toBe(true);
  // The next morning. Moving the clock alone tells the app nothing; the visibility event below
  // does.
  jest.setSystemTime(new Date(2026, 4, 5, 6));
  await act(async () => {
    document.dispatchEvent(new Event('visibilitychange'));
    await settle();
  });
  expect(asked('2026-05-05')).toBe(true);
  jest.useRealTimers();
});
