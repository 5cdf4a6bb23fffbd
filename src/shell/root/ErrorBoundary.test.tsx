/*
 * Follows the boundary from a failed draw to the crash screen and back, with a reload that is
 * refused.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { appHost } from '@/native/app';

import { ErrorBoundary } from './ErrorBoundary';

test('a screen that fails to draw gives way to a restart, and comes back when there is none', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  const reload = jest.spyOn(appHost, 'reload').mockRejectedValue(new Error('not now'));
  let isBroken = true;
  const Screen = () => {
    if (isBroken) throw new Error('broken');
    return 'the screen';
  };
  render(
    <ErrorBoundary>
      <Screen />
    </ErrorBoundary>,
  );
  screen.getByText('Something went wrong');

  // Mended before the click: the refused reload makes the boundary draw its children again, and
  // they would otherwise crash once more.
  isBroken = false;
  await act(async () => void fireEvent.click(screen.getByRole('button', { name: 'Restart App' })));
  expect(reload).toHaveBeenCalledTimes(1);
  screen.getByText('the screen');
});
