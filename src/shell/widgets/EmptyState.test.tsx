/*
 * Presses the second of two actions and checks the order of haptic and callback.
 */
import { fireEvent, render, screen } from '@testing-library/react';

import { haptics } from '@/native/haptics';

import { EmptyState } from './EmptyState';

test('an action is felt before it runs', () => {
  const steps: string[] = [];
  // The haptic and the callbacks write into one list, so it shows their order, and that `Create`
  // didn't run.
  jest.spyOn(haptics, 'impact').mockImplementation(async () => void steps.push('felt'));
  render(
    <EmptyState
      title="No workouts yet"
      actions={[
        { label: 'Create', onPress: () => steps.push('create') },
        { label: 'Browse', onPress: () => steps.push('browse') },
      ]}
    />,
  );
  fireEvent.click(screen.getByRole('button', { name: 'Browse' }));
  expect(steps).toEqual(['felt', 'browse']);
});
