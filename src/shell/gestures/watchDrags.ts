import { HOLD_MS, type DragHandlers } from './DragArea.types';

/** A finger that rests moves less, and so does a mouse that clicks. */
const SLIP_PX = 6;
/** So near its edge, what scrolls comes to meet what is dragged. */
const EDGE_PX = 56;
const CREEP_PX = 6;
/** They keep their own presses, also long ones. */
const BUTTONS = 'button, [role="button"], input, textarea';

function scrollerAround(area: HTMLElement): HTMLElement | null {
  for (let element = area.parentElement; element; element = element.parentElement) {
    const scrolls = /auto|scroll/.test(getComputedStyle(element).overflowY);
    if (scrolls && element.scrollHeight > element.clientHeight) return element;
  }
  return null;
}

/** A mouse takes hold as soon as it moves, a finger once it has rested: until then it scrolls. */
export function watchDrags(area: HTMLElement, { onGrab, onDrag, onDrop }: DragHandlers): () => void {
  let press: { y: number; isMouse: boolean; pointerId: number } | null = null;
  /** Below the area's edge, which moves when something scrolls. */
  let grabbedAt: number | null = null;
  let y = 0;
  let resting: ReturnType<typeof setTimeout> | undefined;
  let creeping: ReturnType<typeof setInterval> | undefined;

  const below = () => y - area.getBoundingClientRect().top;
  const forget = () => {
    clearTimeout(resting);
    clearInterval(creeping);
    press = null;
    grabbedAt = null;
  };

  const creep = (scroller: HTMLElement) => {
    const { top, bottom } = scroller.getBoundingClientRect();
    const direction = Number(y > bottom - EDGE_PX) - Number(y < top + EDGE_PX);
    if (direction === 0 || grabbedAt === null) return;
    scroller.scrollTop += direction * CREEP_PX;
    onDrag(below() - grabbedAt);
  };
  const grab = () => {
    if (!press) return;
    clearTimeout(resting);
    // Events then arrive also from beside the area.
    area.setPointerCapture?.(press.pointerId);
    grabbedAt = press.y - area.getBoundingClientRect().top;
    onGrab(grabbedAt);
    const scroller = scrollerAround(area);
    if (scroller) creeping = setInterval(creep, 16, scroller);
  };

  const onDown = ({ button, clientY, isPrimary, pointerId, pointerType, target }: PointerEvent) => {
    if (!isPrimary || button !== 0 || (target as Element).closest(BUTTONS)) return;
    y = clientY;
    press = { y, pointerId, isMouse: pointerType === 'mouse' };
    resting = setTimeout(grab, HOLD_MS);
  };
  const onMove = ({ clientY, pointerId }: PointerEvent) => {
    if (pointerId !== press?.pointerId) return;
    y = clientY;
    if (grabbedAt === null && Math.abs(y - press.y) > SLIP_PX) {
      if (press.isMouse) grab();
      else forget();
    }
    if (grabbedAt !== null) onDrag(below() - grabbedAt);
  };
  const end = (isLetGo: boolean) => (event: PointerEvent) => {
    if (event.pointerId !== press?.pointerId) return;
    const distance = grabbedAt === null ? undefined : below() - grabbedAt;
    forget();
    if (distance !== undefined) onDrop(isLetGo ? distance : null);
  };
  /** Without it the browser takes the finger for its own scrolling. */
  const keepFinger = (event: TouchEvent) => {
    if (grabbedAt !== null && event.cancelable) event.preventDefault();
  };

  const listening = new AbortController();
  const { signal } = listening;
  area.addEventListener('pointerdown', onDown, { signal });
  area.addEventListener('pointermove', onMove, { signal });
  area.addEventListener('pointerup', end(true), { signal });
  area.addEventListener('pointercancel', end(false), { signal });
  area.addEventListener('touchmove', keepFinger, { signal, passive: false });
  return () => {
    forget();
    listening.abort();
  };
}
