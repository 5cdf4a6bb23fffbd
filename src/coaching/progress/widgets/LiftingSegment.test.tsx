import { render, screen } from '@testing-library/react';

import { LiftingSegment } from './LiftingSegment';

test.each<[string, number | undefined, number]>([
  ['whoever has lifted nothing yet is offered to log a workout', undefined, 1],
  ["their coach isn't: a workout of the coach wouldn't show here", 7, 0],
])('%s', (_, clientId, count) => {
  render(<LiftingSegment progress={{ exercises: [] }} clientId={clientId} onRetry={() => {}} onOpen={() => {}} />);
  expect(screen.getByText('No data yet')).toBeTruthy();
  expect(screen.queryAllByRole('button', { name: 'Log a workout' })).toHaveLength(count);
});
