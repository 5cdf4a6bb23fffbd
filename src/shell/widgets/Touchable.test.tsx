import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';

import { AppText } from './AppText';
import { Touchable } from './Touchable';

test('what moves up under the finger takes no second tap', () => {
  jest.useFakeTimers();
  const covers = () => [...document.querySelectorAll<HTMLElement>('body > div')].filter(({ style }) => style.zIndex);
  // What the test before has pressed is gone by now.
  for (const cover of covers()) cover.remove();
  const rows = (names: string[]) => names.map((name) => <Touchable key={name} aria-label={name} onPress={() => {}} />);
  const { rerender } = render(rows(['Ana', 'Ben', 'Cleo']));
  rerender(rows(['Ana', 'Ben']));
  expect(covers()).toEqual([]);
  fireEvent.click(screen.getByLabelText('Ana'));
  jest.advanceTimersByTime(900);
  rerender(rows(['Ben']));
  expect(covers()).toHaveLength(1);
  jest.advanceTimersByTime(400);
  expect(covers()).toEqual([]);
  jest.useRealTimers();
});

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

test('the Enter key opens a link, also one within a text', () => {
  const onPress = jest.fn();
  render(
    <>
      <Touchable role="link" onPress={onPress} />
      <AppText role="link" onPress={onPress} />
    </>,
  );
  for (const link of screen.getAllByRole('link')) {
    fireEvent.keyDown(link, { key: 'Enter' });
    fireEvent.keyDown(link, { key: 'Enter', repeat: true });
    fireEvent.keyUp(link, { key: 'Enter' });
  }
  expect(onPress).toHaveBeenCalledTimes(2);
});

test('a button that was switched off while it worked has the focus again', async () => {
  const { rerender } = render(<Touchable role="button" />);
  const button = screen.getByRole('button');
  act(() => button.focus());
  rerender(<Touchable role="button" disabled />);
  // As browsers do.
  act(() => button.blur());
  expect(document.activeElement).toBe(document.body);
  rerender(<Touchable role="button" />);
  await waitFor(() => expect(document.activeElement).toBe(button));
});
