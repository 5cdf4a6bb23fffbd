/*
 * Checks that a notice survives a change of screen, and that it is dropped for good on the screen
 * that shows the same thing anyway.
 */
import { fireEvent, render, screen } from '@testing-library/react';

import { PassingNotice, tellInPassing } from './PassingNotice';

/**
 * Jest lifts the mock above this line and lets it use outer variables whose names begin with
 * `mock`.
 */
let mockPath = '/nutrition/food-search';
jest.mock('expo-router', () => ({ usePathname: () => mockPath }));

const onPress = jest.fn();
const notice = { text: 'Logged to Lunch', action: { label: 'Open diary', onPress }, seenAt: '/nutrition' };

/**
 * The mocked path tells nobody that it changed, so the notice has to be rendered again.
 */
function leaveFor(path: string, { rerender }: ReturnType<typeof render>) {
  mockPath = path;
  rerender(<PassingNotice />);
}

it('outlives the screen that says it, until somebody follows it', () => {
  const view = render(<PassingNotice />);
  tellInPassing(notice);
  leaveFor('/workouts/live_feed', view);
  fireEvent.click(screen.getByText('Open diary'));
  expect(onPress).toHaveBeenCalledTimes(1);
  expect(screen.queryByText('Logged to Lunch')).toBeNull();
});

it('says nothing where it can be seen, and not afterwards either', () => {
  const view = render(<PassingNotice />);
  tellInPassing(notice);
  leaveFor('/nutrition', view);
  leaveFor('/home', view);
  expect(screen.queryByText('Logged to Lunch')).toBeNull();
});
