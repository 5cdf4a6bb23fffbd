/*
 * Drives the calendar through its buttons, as a user would, and writes down what it calls in one
 * shared list, so that the order of `onSelect` and `onClose` can be checked along with their
 * number. The clock stands at 12 June 2025, which makes "today" predictable.
 */
import { fireEvent, render, screen } from '@testing-library/react';

import { CalendarModal } from './CalendarModal';

/**
 * A name given as a string has to match in full, so '1 June 2025' doesn't find the button of 11
 * June.
 */
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const month = () => screen.getByRole('heading').textContent;

let steps: string[];
const props = {
  visible: true,
  selected: '2025-06-15',
  onSelect: (day: string) => void steps.push(day),
  onClose: () => void steps.push('close'),
};
beforeEach(() => {
  steps = [];
  // Months count from 0 in `Date`, so 5 is June.
  jest.useFakeTimers({ now: new Date(2025, 5, 12) });
});
afterEach(() => jest.useRealTimers());

test('a day is handed over before the calendar asks to be closed', () => {
  render(<CalendarModal {...props} />);
  press('30 June 2025');
  press('Go to today');
  fireEvent.click(screen.getByTestId('scrim'));
  fireEvent.keyUp(document.body, { key: 'Escape' });
  // `visible` stays true in the props, so one rendered calendar can take all four actions: two
  // picks give a day and a close each, the scrim and Escape a close alone.
  expect(steps).toEqual(['2025-06-30', 'close', '2025-06-12', 'close', 'close', 'close']);
});

test('days before the earliest one cannot be picked', () => {
  // The chosen day itself lies before the earliest one here, and is still disabled. The earliest
  // day can be picked.
  render(<CalendarModal {...props} selected="2025-06-10" minDate="2025-06-11" showTodayButton={false} />);
  press('10 June 2025');
  press('1 June 2025');
  expect(steps).toEqual([]);
  press('11 June 2025');
  expect(steps).toEqual(['2025-06-11', 'close']);
  expect(screen.queryByText('Go to today')).toBeNull();
});

test('it opens at the chosen day, whatever month was looked at before', () => {
  const { rerender } = render(<CalendarModal {...props} />);
  press('Next month');
  press('Next month');
  expect(month()).toBe('August 2025');
  rerender(<CalendarModal {...props} selected="2025-01-31" />);
  expect(month()).toBe('January 2025');
  press('Previous month');
  expect(month()).toBe('December 2024');
  rerender(<CalendarModal {...props} selected="2025-01-31" visible={false} />);
  expect(screen.queryByRole('dialog')).toBeNull();
  // The chosen day is the same as before, so it's the hiding in between that makes the calendar
  // forget December.
  rerender(<CalendarModal {...props} selected="2025-01-31" />);
  expect(month()).toBe('January 2025');
});
