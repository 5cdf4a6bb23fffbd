/*
 * Follows one overlay from hidden to shown and checks what is felt, what is written and which
 * actions ask for its end.
 */
import { fireEvent, render, screen } from '@testing-library/react';

import { haptics } from '@/native/haptics';

import { CelebrationOverlay } from './CelebrationOverlay';

test('a moment is felt when it shows, and stays until the screen ends it', () => {
  const felt = jest.spyOn(haptics, 'success').mockResolvedValue();
  const onDone = jest.fn();
  // A value of 0 is a result like any other and has to be shown.
  const rows = [
    { label: 'Exercises', value: 0, sub: '' },
    { label: 'Fastest 5K', value: '23:41', sub: 'was 24:10' },
  ];
  const overlay = (visible: boolean) => (
    <CelebrationOverlay visible={visible} onDone={onDone} title="Done!" rows={rows} />
  );
  const { rerender } = render(overlay(false));
  expect([document.body.textContent, felt.mock.calls.length]).toEqual(['', 0]);

  rerender(overlay(true));
  // Rendering again while it is visible must not be felt a second time.
  rerender(overlay(true));
  expect(felt).toHaveBeenCalledTimes(1);
  expect(screen.getByText('0').textContent).toBe('0');
  expect(screen.getByText('was 24:10')).toBeTruthy();
  fireEvent.click(screen.getByTestId('scrim'));
  expect(onDone).not.toHaveBeenCalled();
  fireEvent.click(screen.getByRole('button', { name: 'Nice!' }));
  fireEvent.keyUp(document.body, { key: 'Escape' });
  // The button and Escape count, the scrim doesn't. The dialog is still there afterwards because
  // `visible` never changed.
  expect(onDone).toHaveBeenCalledTimes(2);
  expect(screen.getByRole('dialog', { name: 'Done!' })).toBeTruthy();
});
