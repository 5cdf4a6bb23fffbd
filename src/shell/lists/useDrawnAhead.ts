import { startTransition, useEffect, useEffectEvent, useRef, useState, type RefObject } from 'react';
import type { View } from 'react-native';

import { subscribeConnectivity } from '@/core/connectivity';

/** Drawn at once. They fill the screen of a phone. */
const FIRST_CARDS = 4;
/** In heights of the list: so far ahead are the cards drawn, and the next page asked for, while nobody scrolls. */
const AHEAD = 7;
/** While somebody does, only what is needed next. */
const NEEDED = 1;
/** Who hasn't moved the list for so long isn't in the middle of several swipes. */
const LOOK_MS = 250;
/** In heights of the list per second: faster than that nobody reads. */
const FAST = 0.6;
/** Sketches are quickly drawn. */
const SKETCHES = 6;

export type Pace = 'resting' | 'slow' | 'fast';

interface DrawnAheadOptions {
  scroller(): HTMLElement;
  /** Stands below the last card. */
  end: RefObject<View | null>;
  /** How many cards there are. */
  count: number;
  /** Which of them: others begin anew. */
  filter: string | undefined;
  /** How many are drawn at a time. */
  batch?: number;
  isLoadingMore: boolean;
  onEndReached: (() => void) | null | undefined;
  /** Called as soon as somebody scrolls, every now and then while they do, and once the list rests. */
  onMove(pace: Pace): void;
  /** Cards are only sketched while the list moves fast. */
  areSketched: boolean;
}

/** Gives how many cards of a list to draw: one more at a time, and most of them while the list rests. */
export function useDrawnAhead(options: DrawnAheadOptions): number {
  const { scroller, end, count, batch = 1, onMove, areSketched, ...pages } = options;
  const [reach, setReach] = useState(FIRST_CARDS * batch);
  const drawn = Math.min(reach, count);
  const pace = useRef<Pace>('resting');
  const [filter, setFilter] = useState(options.filter);
  if (filter !== options.filter) {
    setFilter(options.filter);
    setReach(FIRST_CARDS * batch);
  }
  /** The list tells of its end once, and again to whoever comes back to it. */
  const toldAt = useRef(0);

  const grow = useEffectEvent(() => {
    const sight = scroller().getBoundingClientRect();
    // A covered screen has no height, and needs no cards.
    if (sight.height === 0) return;
    const isResting = pace.current === 'resting';
    const drawnAhead = (end.current as unknown as HTMLElement).getBoundingClientRect().top - sight.bottom;
    if (drawnAhead > sight.height * (isResting ? AHEAD : NEEDED)) toldAt.current = 0;
    else if (drawn < count) startTransition(() => setReach(drawn + (areSketched && !isResting ? SKETCHES : batch)));
    else if (count > 0 && !pages.isLoadingMore && toldAt.current !== count) {
      toldAt.current = count;
      pages.onEndReached?.();
    }
  });
  useEffect(() => {
    const next = setTimeout(grow);
    return () => clearTimeout(next);
  }, [drawn, count, pages.isLoadingMore]);

  const move = useEffectEvent((next: Pace) => {
    pace.current = next;
    onMove(next);
  });
  useEffect(() => {
    const root = scroller();
    let place = root.scrollTop;
    let lookedAt = 0;
    let looking: ReturnType<typeof setInterval> | undefined;
    const look = () => {
      const way = Math.abs(root.scrollTop - place);
      place = root.scrollTop;
      // A busy device looks late, and then again at once.
      const now = performance.now();
      const seconds = (now - lookedAt) / 1000;
      lookedAt = now;
      move(way === 0 ? 'resting' : areSketched && way > FAST * root.clientHeight * seconds ? 'fast' : 'slow');
      if (way === 0) {
        clearInterval(looking);
        looking = undefined;
      }
      grow();
    };
    const onScroll = () => {
      if (looking) return;
      looking = setInterval(look, LOOK_MS);
      lookedAt = performance.now();
      move(areSketched ? 'fast' : 'slow');
    };
    root.addEventListener('scroll', onScroll, { passive: true });
    // The screen shows again, or has become higher.
    const sizes = new ResizeObserver(() => grow());
    sizes.observe(root);
    // When the next page was lost on its way, the connection's return has to ask for it.
    const stopListening = subscribeConnectivity((isOnline) => {
      if (!isOnline) return;
      toldAt.current = 0;
      grow();
    });
    return () => {
      clearInterval(looking);
      root.removeEventListener('scroll', onScroll);
      sizes.disconnect();
      stopListening();
    };
  }, [scroller, areSketched]);
  return drawn;
}
