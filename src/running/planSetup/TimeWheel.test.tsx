/*
 * Checks the three time wheels by keyboard, mouse wheel and scrolling, through a small parent that
 * holds the time as a real form would. Each report is recorded, so the tests can tell a turn by
 * the user from a value that was set outside.
 */
import { useState } from 'react';
import { act, fireEvent, render, screen } from '@testing-library/react';

import { TimeWheel } from './TimeWheel';

/**
 * Lets a test change the value from outside, without a wheel being turned.
 */
let setTime: (seconds: number) => void;
const reported: number[] = [];

function Wheels({ start }: { start: number }) {
  const [time, change] = useState(start);
  setTime = change;
  return (
    <TimeWheel
      valueS={time}
      onChange={(seconds) => {
        reported.push(seconds);
        change(seconds);
      }}
    />
  );
}
const shown = () => screen.getAllByRole('slider').map((wheel) => wheel.getAttribute('aria-valuetext'));
const press = (wheel: string, ...keys: string[]) =>
  keys.forEach((key) => fireEvent.keyDown(screen.getByRole('slider', { name: wheel }), { key }));

// Emptied in place, since the wheels push into this same array.
beforeEach(() => (reported.length = 0));

test('what is not turned stays as it is, to the second', () => {
  render(<Wheels start={3727} />);
  expect(shown()).toEqual(['1h', '2m', '5s']);
  press('Hours', 'ArrowDown');
  expect(reported).toEqual([7327]);
  // The wheel shows 5 for the real 7 seconds, so one row down is 10: 7200 + 120 + 10 = 7330.
  press('Seconds', 'ArrowDown');
  // "Home" goes to 0 minutes and reports 7210. "ArrowUp" on the first row has nowhere to go and
  // reports nothing.
  press('Minutes', 'Home', 'ArrowUp');
  expect(reported).toEqual([7327, 7330, 7210]);
  press('Hours', 'End');
  expect(reported.at(-1)).toBe(8 * 3600 + 10);
});

test('a turn of the mouse wheel is one row, and every wheel follows a value that changes elsewhere', () => {
  render(<Wheels start={0} />);
  const minutes = screen.getByRole('slider', { name: 'Minutes' });
  const scroller = minutes.firstElementChild as HTMLElement;
  // `fireEvent` returns false when the handler prevented the default, which here keeps the page
  // from scrolling along.
  expect(fireEvent.wheel(minutes, { deltaY: 100 })).toBe(false);
  expect(reported).toEqual([60]);
  // At its end, the page around it scrolls.
  fireEvent.wheel(minutes, { deltaY: -100 });
  expect(fireEvent.wheel(minutes, { deltaY: -100 })).toBe(true);

  act(() => setTime(30 * 60));
  expect(shown()).toEqual(['0h', '30m', '0s']);
  // A row is 38 high, so minute 30 rests at 1140.
  expect(scroller.scrollTop).toBe(30 * 38);
  // It has come to rest where the value is: nothing new.
  fireEvent(scroller, new Event('scrollend'));
  expect(reported).toEqual([60, 0]);
  // Six past the row of minute 45, which still counts as 45.
  scroller.scrollTop = 45 * 38 + 6;
  fireEvent(scroller, new Event('scrollend'));
  expect(reported.at(-1)).toBe(45 * 60);
});
