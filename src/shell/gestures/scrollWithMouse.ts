import { duration } from '../theme';
import { prefersReducedMotion } from '../widgets/look/reducedMotion';

export interface MouseOptions {
  horizontal: boolean;
  /** One turn of the wheel is one place, however far it turns. */
  oneAtATime: boolean;
  /** The place of rest for a throw from one offset that would carry to the other. */
  restingOffset(from: number, aim: number): number;
  onRest(): void;
}

/** Less than this is a click. */
const CLICK_PX = 6;
/** A throw goes on for as far as it would get in this time. */
const THROW_MS = 150;
/** After this pause, the wheel's next turn is another one. */
const WHEEL_PAUSE_MS = 250;

/** A field is clicked into, and what wants a finger's moves for itself wants the mouse's as well. */
function isTaken(scroller: HTMLElement, target: Element, horizontal: boolean): boolean {
  if (target.closest('input, textarea, select, [contenteditable]')) return true;
  for (let element: Element | null = target; element && element !== scroller; element = element.parentElement) {
    const { touchAction } = getComputedStyle(element);
    if (touchAction === 'none' || touchAction === (horizontal ? 'pan-y' : 'pan-x')) return true;
  }
  return false;
}

/** The browser makes a click of every press and release, wherever the mouse was between them. */
export function swallowNextClick(element: HTMLElement): void {
  const swallowing = new AbortController();
  const swallow = (event: Event) => {
    event.stopPropagation();
    event.preventDefault();
  };
  element.addEventListener('click', swallow, { capture: true, signal: swallowing.signal });
  setTimeout(() => swallowing.abort());
}

/** A mouse has no finger to swipe with: it takes hold of the content and throws it, or turns its wheel. */
export function scrollWithMouse(
  scroller: HTMLElement,
  { horizontal, oneAtATime, restingOffset, onRest }: MouseOptions,
) {
  const side = horizontal ? 'scrollLeft' : 'scrollTop';
  const along = (event: MouseEvent) => (horizontal ? event.clientX : event.clientY);
  const across = (event: MouseEvent) => (horizontal ? event.clientY : event.clientX);
  let hold: { along: number; across: number; offset: number } | null = null;
  let last = { along: 0, time: 0, speed: 0 };
  let lastTurn = -Infinity;
  let isMoving = false;
  let snapType = '';

  /** Until it rests, the browser's own snapping would pull against the mouse. */
  const startMoving = () => {
    isMoving = true;
    snapType = scroller.style.scrollSnapType;
    scroller.style.scrollSnapType = 'none';
  };
  const glideTo = (target: number) => {
    const from = scroller[side];
    const start = performance.now();
    const step = (now: number) => {
      if (hold) return;
      const left = prefersReducedMotion() ? 0 : Math.max(0, 1 - (now - start) / duration.slow);
      const distance = Math.trunc((from - target) * left ** 3);
      scroller[side] = target + distance;
      // A press only stops what moves, so this ends as soon as nobody sees it move.
      if (distance !== 0) {
        requestAnimationFrame(step);
        return;
      }
      isMoving = false;
      scroller.style.scrollSnapType = snapType;
      onRest();
    };
    requestAnimationFrame(step);
  };

  const onDown = (event: PointerEvent) => {
    if (event.pointerType !== 'mouse' || event.button !== 0) return;
    if (isTaken(scroller, event.target as Element, horizontal)) return;
    hold = { along: along(event), across: across(event), offset: scroller[side] };
    last = { along: hold.along, time: event.timeStamp, speed: 0 };
  };
  const onMove = (event: PointerEvent) => {
    if (!hold) return;
    const moved = along(event) - hold.along;
    if (!isMoving) {
      const strayed = Math.abs(across(event) - hold.across);
      if (Math.max(Math.abs(moved), strayed) < CLICK_PX) return;
      // The other direction is another scroller's, and a button that was let go elsewhere is no hold any more.
      if (strayed > Math.abs(moved) || event.buttons === 0) {
        hold = null;
        return;
      }
      startMoving();
    }
    scroller.setPointerCapture(event.pointerId);
    // A scroller around this one stays where it is.
    event.stopPropagation();
    const speed = (last.along - along(event)) / Math.max(1, event.timeStamp - last.time);
    last = { along: along(event), time: event.timeStamp, speed };
    scroller[side] = hold.offset - moved;
  };
  const onUp = (event: PointerEvent) => {
    const from = hold?.offset;
    hold = null;
    if (!isMoving || from === undefined) return;
    swallowNextClick(scroller);
    const isThrown = event.timeStamp - last.time < THROW_MS / 2;
    glideTo(restingOffset(from, scroller[side] + (isThrown ? last.speed * THROW_MS : 0)));
  };
  /** Texts would be marked, pictures and links dragged away. */
  const keepHere = (event: Event) => {
    if (hold) event.preventDefault();
  };

  const onWheel = (event: WheelEvent) => {
    const turn = horizontal ? event.deltaX : event.deltaY;
    if (event.ctrlKey || Math.abs(turn) <= Math.abs(horizontal ? event.deltaY : event.deltaX)) return;
    const isNewTurn = event.timeStamp - lastTurn > WHEEL_PAUSE_MS;
    lastTurn = event.timeStamp;
    const from = scroller[side];
    const target = restingOffset(from, from + Math.sign(turn) * scroller.clientHeight);
    // At its end, the scroller around this one goes on.
    if (!isMoving && target === from) return;
    event.preventDefault();
    if (!isNewTurn || isMoving) return;
    startMoving();
    glideTo(target);
  };

  const listening = new AbortController();
  const { signal } = listening;
  scroller.addEventListener('pointerdown', onDown, { signal });
  scroller.addEventListener('pointermove', onMove, { signal });
  scroller.addEventListener('pointerup', onUp, { signal });
  scroller.addEventListener('pointercancel', onUp, { signal });
  scroller.addEventListener('selectstart', keepHere, { signal });
  scroller.addEventListener('dragstart', keepHere, { signal });
  if (oneAtATime) scroller.addEventListener('wheel', onWheel, { passive: false, signal });
  return { isMoving: () => isMoving, stop: () => listening.abort() };
}
