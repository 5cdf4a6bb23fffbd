/*
 * Drives the celebrations hook through a bare screen and checks the order after a save: the
 * moment, then the records, then `onDone` once. The screen hands `celebrate` out to the tests and
 * draws the overlays, so a test renders first, celebrates, and then reads the page.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import type { NewPr } from '../records';
import type { SavedRun } from './runSaveMoment';
import { useRunCelebrations } from './useRunCelebrations';

/**
 * Renewed at each render of `SavingScreen`; calling it before a render would fail.
 */
let celebrate: ReturnType<typeof useRunCelebrations>['celebrate'];
const onDone = jest.fn();
function SavingScreen() {
  const celebrations = useRunCelebrations(onDone);
  celebrate = celebrations.celebrate;
  return celebrations.overlays;
}

const easyRun: SavedRun = { isFirstRun: false, runType: 'easy', distanceM: 5200, durationS: 1560 };
/**
 * A previous 0 and a missing previous differ: the first shows "was 0.00 km", the second shows
 * nothing.
 */
const longest: NewPr = { kind: 'longest_run', value: 5200, previous: 0 };
const fastest: NewPr = { kind: 'fastest_5k', value: 1500 };

it.each<[string, Partial<SavedRun>, NewPr[], string[]]>([
  ['a usual run', {}, [], []],
  ['a record', {}, [longest], ['New personal record!']],
  ['a first walk', { isFirstRun: true, runType: 'walk' }, [], ['First run in the books!']],
  [
    'a first race with records',
    { isFirstRun: true, runType: 'race' },
    [longest, fastest],
    ['Race day — done!', 'New personal records!'],
  ],
])('celebrates %s, one moment after another, and then goes on', (_, run, newPrs, titles) => {
  onDone.mockClear();
  render(<SavingScreen />);
  act(() => celebrate({ ...easyRun, ...run }, newPrs));
  for (const title of titles) {
    // While a title is still to be dismissed, the screen must not have gone on.
    expect(onDone).not.toHaveBeenCalled();
    expect(screen.getAllByRole('heading').map(({ textContent }) => textContent)).toEqual([title]);
    fireEvent.click(screen.getByRole('button', { name: /Keep it going|Let's go|Take a bow/ }));
  }
  expect(onDone).toHaveBeenCalledTimes(1);
  expect(screen.queryByRole('heading')).toBeNull();
});

it('says what a record was before, if that was nothing', () => {
  render(<SavingScreen />);
  act(() => celebrate(easyRun, [longest, fastest]));
  // Non-breaking spaces become plain ones, so that the expected texts can be typed normally.
  const text = document.body.textContent.replaceAll('\u00a0', ' ');
  expect(text).toContain('5.20 km  was 0.00 km');
  expect(text).toMatch(/25:00(?!  was)/);
});
