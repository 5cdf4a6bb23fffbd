import { useEffect, useEffectEvent } from 'react';

import { IN_VIEW_MS, type InViewWatch } from './CardList.types';

interface InViewOptions<Item> {
  scroller(): HTMLElement;
  cards: readonly Item[];
  keyExtractor(item: Item): string;
  /** The cards' places by their keys. */
  places: ReadonlyMap<string, HTMLElement>;
  watches: readonly InViewWatch<Item>[] | undefined;
}

/** Nobody looks at a card that goes by faster than this, from one look to the next. */
const SLOW_PX = 60;

/** Of the first one that reaches below `top`. */
function firstBelow(drawn: readonly { place: HTMLElement }[], top: number): number {
  let [from, to] = [0, drawn.length];
  while (from < to) {
    const middle = (from + to) >> 1;
    if (drawn[middle]!.place.getBoundingClientRect().bottom > top) to = middle;
    else from = middle + 1;
  }
  return from;
}

/** Looks now and then while the list moves, and until it rests: who is seen twice has been in view for a moment. */
export function useInView<Item>({ scroller, cards, keyExtractor, places, watches }: InViewOptions<Item>): void {
  const measure = useEffectEvent((view: DOMRect) => {
    const drawn = cards.flatMap((item) => {
      const key = keyExtractor(item);
      const place = places.get(key);
      return place ? { item, key, place } : [];
    });
    const found = [];
    // They lie one below the other: far down a long list, only those near its view are worth measuring.
    let next = firstBelow(drawn, view.top);
    for (; next < drawn.length; next += 1) {
      const { item, key, place } = drawn[next]!;
      const { bottom, height, top } = place.getBoundingClientRect();
      if (top >= view.bottom) break;
      const visible = Math.min(view.bottom, bottom) - Math.max(view.top, top);
      found.push({ item, key, top, part: visible > height - 1 ? 1 : visible / view.height });
    }
    return found;
  });
  useEffect(() => {
    if (!watches) return;
    const root = scroller();
    const states = watches.map((watch) => ({ ...watch, seen: new Map<string, number>(), told: [] as Item[] }));
    let timer: ReturnType<typeof setTimeout> | undefined;

    const look = () => {
      timer = undefined;
      const view = root.getBoundingClientRect();
      // A covered screen.
      if (view.height === 0) return;
      const measured = measure(view);
      for (const state of states) {
        const now = measured.filter(({ part }) => part >= state.part);
        const stayed = now.filter(({ key, top }) => Math.abs(top - (state.seen.get(key) ?? Infinity)) < SLOW_PX);
        if (stayed.length < now.length) lookSoon();
        state.seen = new Map(now.map(({ key, top }) => [key, top]));
        const items = stayed.map(({ item }) => item);
        const isNews = items.length !== state.told.length || items.some((item, index) => item !== state.told[index]);
        state.told = items;
        if (isNews) state.onChange(items);
      }
    };
    const lookSoon = () => void (timer ??= setTimeout(look, IN_VIEW_MS));

    root.addEventListener('scroll', lookSoon, { passive: true });
    // Cards that join, grow or go.
    const sizes = new ResizeObserver(lookSoon);
    sizes.observe(root.firstElementChild!);
    return () => {
      clearTimeout(timer);
      root.removeEventListener('scroll', lookSoon);
      sizes.disconnect();
    };
  }, [scroller, watches]);
}
