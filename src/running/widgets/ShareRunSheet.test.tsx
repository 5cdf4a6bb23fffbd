/*
 * Checks the sheet from outside, through what it shows and what it hands to `onPost`. Time is
 * faked, since the sheet ignores taps at first, and closing is played by rendering it again with
 * `visible` off.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { startOver } from '@/testing/startOver';

import { ShareRunSheet, type ShareRunSheetProps } from './ShareRunSheet';

const onPost = jest.fn();
const sheet = (props: Partial<ShareRunSheetProps> = {}) => (
  <ShareRunSheet
    visible
    runId="1"
    distanceKm={0}
    durationS={60}
    hasRoute={false}
    posting={false}
    onPost={onPost}
    onSkip={() => {}}
    {...props}
  />
);
/**
 * Finds the button under both of its labels, "Post to feed" and "Posting…".
 */
const post = () => fireEvent.click(screen.getByRole('button', { name: /^Post/ }));
const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));

beforeEach(() => {
  startOver();
  jest.useFakeTimers();
  onPost.mockClear();
});
afterEach(() => jest.useRealTimers());

it('posts what was said, once the person had time to see it', () => {
  const { rerender } = render(sheet());
  // A distance of zero has no pace, hence the dash.
  screen.getByText('0.00 km · — · 1:00');
  fireEvent.change(screen.getByRole('textbox'), { target: { value: '  Windy \n' } });
  // 890 ms is just short of the 900 that the sheet waits; the 20 further on take it past them.
  wait(890);
  post();
  expect(onPost).not.toHaveBeenCalled();
  wait(20);
  post();
  const said = { caption: 'Windy', showMap: true, showSplits: true, attachments: [] };
  expect(onPost).toHaveBeenCalledWith(said);

  // While the first post is under way a second tap must not send another.
  rerender(sheet({ posting: true }));
  post();
  expect(onPost).toHaveBeenCalledTimes(1);
});

it('brings back what was written about the same run', () => {
  const { rerender } = render(sheet({ hasRoute: true, isWalk: true }));
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Windy' } });
  fireEvent.click(screen.getByRole('switch', { name: 'Show route map' }));
  for (const [runId, expected] of [
    ['2', { caption: '', showMap: true }],
    ['1', { caption: 'Windy', showMap: false }],
  ] as const) {
    // Closing takes the open sheet away, so the next one has to wait its time again.
    rerender(sheet({ visible: false }));
    rerender(sheet({ runId, hasRoute: true }));
    wait(1000);
    post();
    expect(onPost).toHaveBeenLastCalledWith(expect.objectContaining(expected));
  }
});
