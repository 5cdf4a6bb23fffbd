/*
 * Runs the stats segment against a faked server and the real running store, from the fetched
 * answers to the texts on screen. The fixtures sit on the borders where the display changes: zero
 * against null, worn against not quite worn shoes, runs with and without detail. The order counts,
 * as the store has to be filled before the render and the server's answer is swapped before the
 * shoe is retired.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useRunningStore } from '../store';
import { StatsSegment } from './StatsSegment';

/**
 * The name has to begin with "mock": jest lifts jest.mock above the other code and lets its
 * factory use outer variables only with that prefix. It is read when useRouter is called, by which
 * time it is set.
 */
const mockPush = jest.fn();
jest.mock('expo-router', () => ({ useRouter: () => ({ push: mockPush }) }));
// The context defaults to undefined, as for a screen outside of a tab bar.
jest.mock('expo-router/js-tabs', () => ({
  BottomTabBarHeightContext: jest.requireActual('react').createContext(undefined),
}));

/**
 * Both runs are alike but for their splits, which decide here whether there is a detail page to
 * open.
 */
const run = (id: string, splits: number[]) => ({ id, date: '2026-05-04', distanceM: 5000, durationS: 1500, splits });
const record = (kind: string, value: number, runId?: string) => ({ kind, value, runId });
/**
 * Has no weeklyVolume or paceTrend, though the segment reads both as lists, so the test also
 * relies on the store to supply them.
 */
const summary = {
  records: { longestKm: 0, est5kS: 0, est10kS: null },
  streak: { currentWeeks: 3, longestWeeks: 9 },
  personalRecords: [
    // The day of the run, wherever its runner is now.
    { ...record('longest_run', 21125, 'with'), achievedAt: '2026-05-04T00:00:00+14:00' },
    record('fastest_1k', 240, 'without'),
    record('fastest_5k', 1500),
  ],
  yearKm: 80,
  typeSplit: { easy: 50, long: 19.6, tempo: 30.4, swim: 0 },
};
const shoes = [
  { id: '1', name: 'Old', totalKm: 630 },
  { id: '2', name: 'New', totalKm: 629 },
  { id: '3', name: 'Gone', totalKm: 10, retired: true },
];

test('sums up the running, and leads to the runs that have more to show', async () => {
  startOver();
  const runs = [run('with', [300]), run('without', [])];
  // The URL is matched by part, and whatever is neither the summary nor the shoes gets the runs.
  server.answer = ({ url }) => json(url.includes('summary') ? summary : url.includes('shoes') ? shoes : runs);
  const { fetchRuns, fetchShoes, fetchSummary } = useRunningStore.getState();
  await Promise.all([fetchRuns(), fetchShoes(), fetchSummary()]);
  render(<StatsSegment refreshing={false} onRefresh={() => {}} />);

  // Nothing run is a distance, but no time.
  const tile = (label: string) => screen.getByText(label).parentElement!.textContent;
  expect([tile('Longest'), tile('Est. 5K')]).toEqual(['Longest0 km', 'Est. 5K—estimated']);
  // 50 easy and 19.6 long make 69.6, shown as 70.
  screen.getByText(/^Only 70% easy\/long/);
  expect(screen.queryByText(/swim/)).toBeNull();
  // 630 is exactly 90% of 700 and gets the hint, while 629 just below it doesn't.
  screen.getByText('630/700 km · replace soon');
  screen.getByText('629/700 km');
  expect(screen.queryByText('Gone')).toBeNull();

  // Midnight at +14:00 is still May 3 in UTC, so a conversion to another zone would show the wrong
  // day.
  screen.getByText(/^May 4/);
  const press = (name: string) => fireEvent.click(screen.getByText(name));
  press('Fastest 1K');
  press('Fastest 5K');
  // One record belongs to a run without splits, the other names no run at all: neither may lead
  // anywhere.
  expect(mockPush).not.toHaveBeenCalled();
  press('Longest run');
  expect(mockPush).toHaveBeenCalledWith({ pathname: '/running/run-detail', params: { id: 'with' } });

  fireEvent.contextMenu(screen.getByText('Old'));
  expect(useDialogStore.getState().config?.message).toBe('Retire "Old"? Its runs keep their history.');
  server.answer = () => json({});
  await act(async () => {
    // The second button is the one that confirms. The shoe has to leave the list after the
    // server's answer, without a new render call.
    useDialogStore.getState().config!.buttons[1]!.onPress!();
    await settle();
  });
  expect(screen.queryByText('Old')).toBeNull();
});
