import { startTransition } from 'react';

import { runWhenIdle } from '@/native/idle';

import { nearestPlace } from './nearestPlace';

/** In heights of the list: so near a card can soon be seen, and comes back even while the list moves. */
const NEAR = 2;
/** While it rests, cards come back as far as several swipes go, so that these only move what is there. */
const AHEAD = 10;

interface GoneCards {
  place: HTMLElement;
  /** Draws the one again that is nearest to what the list shows. */
  drawNext(sight: DOMRect): void;
}

/** Brings back the cards of a list that have given way: one at a time, since a slow phone takes a frame for each. */
export function createReturns(scroller: () => HTMLElement) {
  const gone = new Set<GoneCards>();
  let isMoving = false;
  let cancel: (() => void) | undefined;

  const drawNearest = () => {
    // Also when the list has left the page.
    if (gone.size === 0) return;
    const sight = scroller().getBoundingClientRect();
    // A covered screen.
    if (sight.height === 0) return;
    const { thing: cards, distance } = nearestPlace(sight, gone)!;
    const draw = () => startTransition(() => cards.drawNext(sight));
    if (distance <= sight.height * NEAR) draw();
    else if (!isMoving && distance <= sight.height * AHEAD) cancel = runWhenIdle(draw);
  };
  const look = () => {
    cancel?.();
    const next = setTimeout(drawNearest);
    cancel = () => clearTimeout(next);
  };

  return {
    /** A block has come near, or the list has begun to move or to rest. */
    look,
    follow(moves: boolean): void {
      if (moves === isMoving) return;
      isMoving = moves;
      look();
    },
    /** Gives a function for when they are others, or none. */
    add(cards: GoneCards): () => void {
      gone.add(cards);
      look();
      return () => {
        gone.delete(cards);
        look();
      };
    },
  };
}
