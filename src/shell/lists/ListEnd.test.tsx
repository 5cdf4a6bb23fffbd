/*
 * Runs the list's last row on fake timers inside a small host component, which goes from failed to
 * loading on each retry. `answer` is the host's state setter, taken out of the component so that
 * the test can decide how each request ends.
 */
import { act, render, screen } from '@testing-library/react';
import { useState } from 'react';

import { ListEnd } from './ListEnd';

it('asks again by itself, later each time, until the next page or the whole rest is there', () => {
  jest.useFakeTimers();
  const ask = jest.fn();
  let answer = (_: 'failed' | 'came') => {};
  function List({ hasMore = true }) {
    const [state, setState] = useState<'loading' | 'failed' | 'came'>('failed');
    answer = setState;
    const retry = () => {
      ask();
      setState('loading');
    };
    return (
      <ListEnd
        isLoadingMore={state === 'loading'}
        hasFailedMore={state === 'failed'}
        onRetry={hasMore ? retry : undefined}
      />
    );
  }
  const waitFor = (seconds: number) => act(() => jest.advanceTimersByTime(seconds * 1000));
  const { rerender } = render(<List />);
  waitFor(11);
  expect(ask).toHaveBeenCalledTimes(1);
  act(() => answer('failed'));
  waitFor(11);
  expect(ask).toHaveBeenCalledTimes(1);
  // 11 and 10 seconds make 21, just past the second pause of 10 × 2 = 20 seconds. The first 11
  // alone would have been enough for the first pause of 10.
  waitFor(10);
  expect(ask).toHaveBeenCalledTimes(2);
  act(() => answer('came'));
  waitFor(100);
  expect(ask).toHaveBeenCalledTimes(2);

  act(() => answer('failed'));
  screen.getByText("Couldn't load more");
  rerender(<List hasMore={false} />);
  expect(screen.queryByText("Couldn't load more")).toBeNull();
  jest.useRealTimers();
});
