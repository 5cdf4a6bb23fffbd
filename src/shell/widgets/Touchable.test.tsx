import { fireEvent, render, screen } from '@testing-library/react';

import { Touchable } from './Touchable';

test('a keyboard can press, and press long', () => {
  const onPress = jest.fn();
  const onLongPress = jest.fn();
  render(<Touchable role="tab" onPress={onPress} onLongPress={onLongPress} />);
  const tab = screen.getByRole('tab');
  fireEvent.keyDown(tab, { key: ' ' });
  expect(onPress).toHaveBeenCalledTimes(1);
  fireEvent.contextMenu(tab, { button: 2 });
  expect(onLongPress).not.toHaveBeenCalled();
  fireEvent.contextMenu(tab, { button: 0 });
  expect(onLongPress).toHaveBeenCalledTimes(1);
});
