/*
 * Swaps the filter of a 40-card list and counts the cards in the page before and after timers run.
 */
import { act, render, screen } from '@testing-library/react';

import { AppText } from '../widgets/AppText';
import { CardList } from './CardList';

it('draws only the first cards at once when it is narrowed to others', async () => {
  jest.useFakeTimers();
  // The end of what is drawn stays in sight, so the list goes on until there is no more.
  jest
    .spyOn(Element.prototype, 'getBoundingClientRect')
    .mockReturnValue({ top: 0, bottom: 800, height: 800 } as DOMRect);
  const list = (filter: string) => (
    <CardList
      filter={filter}
      data={Array.from({ length: 40 }, (_, index) => `${filter} ${index}`)}
      keyExtractor={(name) => name}
      renderItem={({ item }) => <AppText>{item}</AppText>}
    />
  );
  const { rerender } = render(list('all'));
  // Each step has its own `act`, so that the renders and effects of one millisecond can set the
  // timers of the next.
  for (let step = 0; step < 40; step += 1) await act(() => jest.advanceTimersByTimeAsync(1));
  expect(screen.getAllByText(/^all/)).toHaveLength(40);
  rerender(list('long'));
  // No timer has been advanced since the rerender, so these 4 are what the first pass draws,
  // though the earlier filter had reached all 40.
  expect(screen.getAllByText(/^long/)).toHaveLength(4);
  for (let step = 0; step < 40; step += 1) await act(() => jest.advanceTimersByTimeAsync(1));
  expect(screen.getAllByText(/^long/)).toHaveLength(40);
  jest.useRealTimers();
});
