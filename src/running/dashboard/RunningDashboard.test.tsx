import { act, fireEvent, render, screen } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import { server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { useActivityFeedStore } from '@/social/feed/store';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useRunningStore } from '../store';
import type { ShareRunSheetProps } from '../widgets/ShareRunSheet';
import { RunningDashboard } from './RunningDashboard';

let mockParams: { shareRunId?: string } = {};
const mockRouter = { setParams: jest.fn(), push: jest.fn() };
jest.mock('expo-router', () => ({
  router: {},
  useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]),
  useLocalSearchParams: () => mockParams,
  useRouter: () => mockRouter,
  useSegments: () => ['(tabs)', 'running'],
}));
jest.mock('./TodaySegment', () => ({ TodaySegment: () => null }));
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

beforeEach(() => {
  startOver();
  mockParams = {};
  mockRouter.setParams.mockClear();
});

it('opens the share sheet for the run of a notification once it is loaded, and only once', async () => {
  mockParams = { shareRunId: '7' };
  server.answer = () => json([]);
  const { rerender } = render(<RunningDashboard />);
  await act(() => settle());
  expect(mockSheet).toBeUndefined();

  server.answer = ({ url }) => json(url.includes('/runs/?') ? [walk] : null);
  await act(() => useRunningStore.getState().fetchRuns(365));
  expect(mockSheet).toMatchObject({ distanceKm: 3, isWalk: true, hasRoute: true });
  expect(mockRouter.setParams).toHaveBeenCalledWith({ shareRunId: undefined });

  const shareRun = jest.fn().mockResolvedValue(undefined);
  act(() => useActivityFeedStore.setState({ shareRun }));
  await act(async () => mockSheet!.onPost(options));
  expect(shareRun).toHaveBeenCalledWith('7', options);
  expect(useDialogStore.getState().config).toMatchObject({
    title: 'Posted',
    message: 'Your walk is on the feed. Your watch has no GPS route for this walk, so it was shared without a map.',
  });
  expect(mockSheet).toBeUndefined();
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
