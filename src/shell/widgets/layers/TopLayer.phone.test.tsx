/*
 * Plays a double tap on a button that opens a dialog, with fake timers setting the time between
 * taps. The second tap falls on the scrim that now covers the button.
 */
import { useState } from 'react';
import { fireEvent, render, screen } from '@testing-library/react-native';

import { Touchable } from '../Touchable';
import { DialogCard } from './DialogCard';

function Opener() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Touchable testID="open" onPress={() => setIsOpen(true)} />
      {isOpen && (
        <DialogCard title="New Workout" onClose={() => setIsOpen(false)}>
          {null}
        </DialogCard>
      )}
    </>
  );
}

test('the second tap on what opens a dialog leaves it open, a later one beside it closes it', () => {
  jest.useFakeTimers();
  render(<Opener />);
  // The scrim is hidden from screen readers, so the query must include hidden elements. Every tap
  // has the same position, like a finger that stays in place.
  const tap = (target: string) =>
    fireEvent.press(screen.getByTestId(target, { includeHiddenElements: true }), {
      nativeEvent: { pageX: 200, pageY: 500 },
    });
  tap('open');
  jest.advanceTimersByTime(150);
  tap('scrim');
  expect(screen.queryByText('New Workout')).not.toBeNull();
  // Now 550 ms after the opening, the same tap closes it.
  jest.advanceTimersByTime(400);
  tap('scrim');
  expect(screen.queryByText('New Workout')).toBeNull();
  jest.useRealTimers();
});
