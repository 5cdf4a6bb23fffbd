import { startTransition } from 'react';

import { nearestPlace } from './nearestPlace';

/** In heights of the list: so near a sketch is drawn in full. */
const NEAR = 1.5;

interface Sketch {
  place: HTMLElement;
  draw(): void;
}

/**
 * To draw a card takes a slow phone several frames. While a list flies by, cards that come into sight are only sketched;
 * they are drawn in full, one at a time and the nearest first, as soon as it slows down.
 */
export function createSketches() {
  const sketches = new Set<Sketch>();
  let isFlying = false;
  let next: ReturnType<typeof setTimeout> | undefined;

  const drawNearest = (scroller: HTMLElement) => {
    next = undefined;
    if (isFlying || sketches.size === 0) return;
    const sight = scroller.getBoundingClientRect();
    const { thing: sketch, distance } = nearestPlace(sight, sketches)!;
    if (distance > sight.height * NEAR) return;
    sketches.delete(sketch);
    startTransition(sketch.draw);
    next = setTimeout(() => drawNearest(scroller));
  };

  return {
    isFlying: () => isFlying,
    /** Call it every now and then while the list moves, and once it rests. */
    follow(scroller: HTMLElement, flies: boolean): void {
      isFlying = flies;
      next ??= setTimeout(() => drawNearest(scroller));
    },
    /** `draw` replaces the sketch. Gives a function for when its place is gone. */
    add(place: HTMLElement, draw: () => void): () => void {
      const sketch = { place, draw };
      sketches.add(sketch);
      return () => void sketches.delete(sketch);
    },
  };
}
