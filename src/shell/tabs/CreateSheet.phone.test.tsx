/*
 * Taps Create and then the choices of the sheet it opens, to check that a hasty second tap on
 * Create doesn't choose what has come up under the finger.
 */
import { useState } from 'react';
import { fireEvent, render, screen } from '@testing-library/react-native';

import { CreateButton } from './CreateButton';
import { orderedCreateActions } from './createActions';
import { CreateSheet } from './CreateSheet';

const onChoose = jest.fn();

function Bar() {
  const [isCreating, setIsCreating] = useState(false);
  const actions = orderedCreateActions('', false, false);
  return (
    <>
      <CreateButton onPress={() => setIsCreating(true)} />
      {isCreating && <CreateSheet actions={actions} onChoose={onChoose} onClose={() => setIsCreating(false)} />}
    </>
  );
}

test('the second tap on Create chooses nothing, a quick one elsewhere does', () => {
  jest.useFakeTimers();
  render(<Bar />);
  // The guard goes by where a tap lands, so each press carries its place on the page.
  const tap = (name: string, pageX: number, pageY: number) =>
    fireEvent.press(screen.getByLabelText(name), { nativeEvent: { pageX, pageY } });
  tap('Create', 206, 850);
  // Lands 4 to the right of the first tap and 4 above it. No time passes between the taps, so
  // distance alone sets this one apart from the next.
  tap('Add Exercise', 210, 846);
  expect(onChoose).not.toHaveBeenCalled();
  tap('Post', 100, 700);
  expect(onChoose).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});
