import { startTransition } from 'react';

import { runWhenIdle } from '@/native/idle';

import { createFrameCredit } from './frameCredit';
import { nearestPlace } from './nearestPlace';
import type { Pace } from './useDrawnAhead';

/** In heights of the list: so near a card can soon be seen, and is drawn even while the list moves. */
const NEAR = 1.5;
/** While it rests, cards are drawn as far as several swipes go, so that these only move what is there. */
const AHEAD = 10;

interface Unfinished {
  place: HTMLElement;
  finish(): void;
}

/**
 * To draw a card takes a slow phone several frames. So those that join or come back while a list moves are only sketched.
 * They are finished one at a time, the nearest first: where frames come in time at once, otherwise when the list slows down.
 */
export function createUnfinished(scroller: () => HTMLElement, drawsInPassing: boolean) {
  const cards = new Set<Unfinished>();
  let pace: Pace = 'resting';
  let cancel: (() => void) | undefined;
  const frames = createFrameCredit();
  let nextFrame: number | undefined;
  const watchFrames = (time: number) => {
    frames.note(time);
    nextFrame = requestAnimationFrame(watchFrames);
  };

  const finishNearest = () => {
    if (cards.size === 0 || (pace === 'fast' && !(drawsInPassing && frames.isGood()))) return;
    const sight = scroller().getBoundingClientRect();
    // A covered screen.
    if (sight.height === 0) return;
    const { thing: card, distance } = nearestPlace(sight, cards)!;
    const finish = (draw: () => void) => {
      cards.delete(card);
      draw();
      // While the list flies, the next one waits until this one is there.
      if (pace !== 'fast') look();
    };
    const inPassing = () => finish(() => startTransition(card.finish));
    // Whoever has stopped looks at it, and waits for nothing that is drawn further down.
    if (pace === 'resting' && distance === 0) finish(card.finish);
    else if (distance <= sight.height * NEAR) inPassing();
    else if (pace === 'resting' && distance <= sight.height * AHEAD) cancel = runWhenIdle(inPassing);
  };
  const look = () => {
    cancel?.();
    if (pace === 'fast') {
      // Two frames after a card is drawn, its cost is known.
      let next = requestAnimationFrame(() => (next = requestAnimationFrame(finishNearest)));
      cancel = () => cancelAnimationFrame(next);
    } else {
      const next = setTimeout(finishNearest);
      cancel = () => clearTimeout(next);
    }
  };

  return {
    isMoving: () => pace !== 'resting',
    /** Some are still to be drawn while the list rests. */
    isDrawing(): boolean {
      const sight = scroller().getBoundingClientRect();
      const nearest = sight.height > 0 ? nearestPlace(sight, cards) : undefined;
      return nearest !== undefined && nearest.distance <= sight.height * AHEAD;
    },
    follow(next: Pace): void {
      if (next === pace && !drawsInPassing) return;
      pace = next;
      if (pace !== 'resting') nextFrame ??= requestAnimationFrame(watchFrames);
      else if (nextFrame !== undefined) {
        cancelAnimationFrame(nextFrame);
        nextFrame = undefined;
        frames.pause();
      }
      look();
    },
    /** `finish` draws the card. Gives a function for when that is done, or when its place is gone. */
    add(place: HTMLElement, finish: () => void): () => void {
      const card = { place, finish };
      cards.add(card);
      look();
      return () => {
        cards.delete(card);
        look();
      };
    },
  };
}
