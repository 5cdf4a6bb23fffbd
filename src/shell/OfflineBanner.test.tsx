import { act, render, screen } from '@testing-library/react';

import * as connectivity from '@/core/connectivity';
import { useSocialOutbox } from '@/core/queue/state';

import { OfflineBanner } from './OfflineBanner';

it.each([
  [true, 0, undefined],
  [true, 1, 'Syncing 1 change…'],
  [true, 3, 'Syncing 3 changes…'],
  [false, 3, "You're offline — your posts, likes and comments will send when you reconnect"],
])('while online: %s, with %d waiting actions, says %s', (isOnline, count, text) => {
  jest.spyOn(connectivity, 'useIsOnline').mockReturnValue(isOnline);
  render(<OfflineBanner />);
  act(() => useSocialOutbox.setState({ entries: Array(count).fill({}) }));
  expect(screen.queryByRole('status')?.textContent).toBe(text);
});
