import { swallowNextClick } from './scrollWithMouse';

/** Less than this is a press. */
const SLIP_PX = 6;
/** What is let go moves on for as far as it would get in this time. */
const THROW_MS = 150;

interface SidewaysMove {
  onMove(distance: number): void;
  /** The finger has gone, and would have come so far. */
  onEnd(distance: number): void;
}

/**
 * Follows a finger or a mouse that has just come down on the element, if it moves to the side. Up and down belongs to the
 * scroller around it: the element needs `touch-action: pan-y`.
 */
export function followSideways(element: HTMLElement, down: PointerEvent, { onMove, onEnd }: SidewaysMove): void {
  const following = new AbortController();
  const { signal } = following;
  let last = { distance: 0, time: down.timeStamp, speed: 0 };
  let isMoving = false;

  const move = (event: PointerEvent) => {
    if (event.pointerId !== down.pointerId) return;
    const distance = event.clientX - down.clientX;
    if (!isMoving) {
      const strayed = Math.abs(event.clientY - down.clientY);
      if (Math.max(Math.abs(distance), strayed) < SLIP_PX) return;
      // A mouse may also have been let go elsewhere.
      if (strayed > Math.abs(distance) || event.buttons === 0) return following.abort();
      isMoving = true;
      // Events then arrive also from beside the element.
      element.setPointerCapture(event.pointerId);
    }
    const speed = (distance - last.distance) / Math.max(1, event.timeStamp - last.time);
    last = { distance, time: event.timeStamp, speed };
    onMove(distance);
  };
  const end = (event: PointerEvent) => {
    if (event.pointerId !== down.pointerId) return;
    following.abort();
    if (!isMoving) return;
    swallowNextClick(element);
    const isThrown = event.timeStamp - last.time < THROW_MS / 2;
    onEnd(last.distance + (isThrown ? last.speed * THROW_MS : 0));
  };
  element.addEventListener('pointermove', move, { signal });
  element.addEventListener('pointerup', end, { signal });
  element.addEventListener('pointercancel', end, { signal });
  // A mouse would mark texts and drag pictures away.
  for (const kind of ['selectstart', 'dragstart']) {
    element.addEventListener(kind, (event) => event.preventDefault(), { signal });
  }
}
