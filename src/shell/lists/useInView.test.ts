/*
 * Scrolls a list without any layout and records each report of the cards in view. Every place
 * works out its position from the shared `offset` when it is measured, so changing that number
 * moves all the cards at once.
 */
import { act, renderHook } from '@testing-library/react';

import { IN_VIEW_MS } from './CardList.types';
import { useInView } from './useInView';

const HEIGHT = 800;

/** A list of cards, each half as high as the list. */
function showCards(count: number) {
  let offset = 0;
  const element = (top: () => number, height: number) =>
    Object.assign(document.createElement('div'), {
      getBoundingClientRect: () => ({ top: top(), bottom: top() + height, height }) as DOMRect,
    });
  const root = element(() => 0, HEIGHT);
  // The hook watches the size of the scroller's first child, so there has to be one.
  root.append(document.createElement('div'));
  const cards = Array.from({ length: count }, (_, index) => `card ${index}`);
  const places = new Map(cards.map((key, index) => [key, element(() => (index * HEIGHT) / 2 - offset, HEIGHT / 2)]));
  const seen: string[][] = [];
  // A card that is partly in view counts from 240 of the list's 800 pixels on.
  const watches = [{ part: 0.3, onChange: (items: readonly string[]) => void seen.push([...items]) }];
  // Made once, outside the hook's callback: a new `scroller` or `watches` would start the effect
  // again and forget what was seen.
  const options = { scroller: () => root, cards, keyExtractor: (card: string) => card, places, watches };
  renderHook(() => useInView(options));
  return {
    seen,
    /** In as many steps as the list looks. */
    scroll(distance: number, looks: number) {
      for (let look = 0; look < looks; look++) {
        offset += distance / looks;
        act(() => {
          root.dispatchEvent(new Event('scroll'));
          jest.advanceTimersByTime(IN_VIEW_MS);
        });
      }
    },
    // A card counts only at its second look, so one interval would not be enough.
    rest: () => act(() => jest.advanceTimersByTime(3 * IN_VIEW_MS)),
  };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a card counts once it has stayed, and not while it only goes by', () => {
  const { seen, scroll, rest } = showCards(12);
  scroll(0, 1);
  rest();
  expect(seen).toEqual([['card 0', 'card 1']]);
  // Eight steps of 400 pixels, far above the limit of 60 between two looks: the first empties the
  // report, and the others bring no news.
  scroll(4 * HEIGHT, 8);
  rest();
  expect(seen.slice(1)).toEqual([[], ['card 8', 'card 9']]);
});

test('who scrolls slowly reads along', () => {
  const { seen, scroll } = showCards(4);
  // Steps of 40 pixels stay below that limit, so cards count while the list still moves.
  scroll(HEIGHT / 2, 10);
  expect(seen.at(-1)).toEqual(['card 1', 'card 2']);
});
