import type { Keyboard } from './types';

/** More than a browser's own bars take, less than any keyboard. */
const LEAST_HEIGHT = 150;

const viewport = typeof window === 'undefined' ? null : window.visualViewport;

/** The keyboard covers the page without changing its size; only the part that stays visible shrinks. */
function height(): number {
  // Enlarged with two fingers, less of the page is visible as well.
  const covered = viewport ? Math.round(window.innerHeight - viewport.height * viewport.scale) : 0;
  return covered > LEAST_HEIGHT ? covered : 0;
}

export const keyboard = {
  height,
  top: () => (height() > 0 ? window.innerHeight - height() : Infinity),
  push: () => (height() > 0 ? Math.round(viewport?.offsetTop ?? 0) : 0),
  subscribe(listener) {
    viewport?.addEventListener('resize', listener);
    viewport?.addEventListener('scroll', listener);
    return () => {
      viewport?.removeEventListener('resize', listener);
      viewport?.removeEventListener('scroll', listener);
    };
  },
} satisfies Keyboard;
