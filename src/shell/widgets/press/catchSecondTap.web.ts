import { DOUBLE_TAP_MS } from '../../useIsSettling';
import { keepsFocus } from './keepsFocus';

/** Two taps of one finger lie closer together. */
const REACH = 32;

let last = { x: 0, y: 0, at: 0 };
window.addEventListener(
  'pointerup',
  ({ clientX, clientY }) => {
    last = { x: clientX, y: clientY, at: Date.now() };
  },
  { capture: true, passive: true },
);

/** Covers the place of the last tap for a while. */
function cover(ms: number): void {
  if (ms <= 0) return;
  const cover = document.createElement('div');
  Object.assign(cover.style, {
    position: 'fixed',
    zIndex: '1',
    left: `${last.x - REACH}px`,
    top: `${last.y - REACH}px`,
    width: `${2 * REACH}px`,
    height: `${2 * REACH}px`,
  });
  cover.addEventListener('mousedown', keepsFocus.onMouseDown);
  // Nothing lies above an open layer but what is in it.
  const open = [...document.querySelectorAll('dialog[open]')].at(-1);
  (open ?? document.body).append(cover);
  setTimeout(() => cover.remove(), ms);
}

/**
 * For a screen or layer that a tap has opened or closed: whoever tapped twice would also press what has come in its
 * place.
 */
export const catchSecondTap = (): void => cover(last.at + DOUBLE_TAP_MS - Date.now());

/** For what has just left from under the finger, however long ago it was tapped. */
export const coverLastTap = (): void => cover(DOUBLE_TAP_MS);
