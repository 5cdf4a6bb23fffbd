export interface PullListener {
  /** Asked when a pull begins. */
  canRefresh(): boolean;
  /** Follows the finger; 0 when it lets go. */
  onPull(distance: number): void;
  onRefresh(): void;
}

/** A pulled sign moves half as far as the finger, and a refresh starts from here on. */
export const PULL_TO_REFRESH = 70;
/** The wheel has no end of its own: after this pause, the next turn is another one. */
const WHEEL_PAUSE_MS = 250;
const WHEEL_TO_REFRESH = 300;

/** Something between the pointer and the scroller may have a place of its own to scroll back from. */
function isAtTop(scroller: HTMLElement, target: EventTarget | null): boolean {
  for (let element = target as HTMLElement | null; element; element = element.parentElement) {
    if (element.scrollTop > 0) return false;
    if (element === scroller) return true;
  }
  return false;
}

/** Tells when a finger or a wheel pulls the scroller's content down although it is at its top. */
export function watchPull(scroller: HTMLElement, { canRefresh, onPull, onRefresh }: PullListener): () => void {
  let start: { x: number; y: number } | null = null;
  let pulled: number | null = null;

  const onTouchStart = ({ touches, target }: TouchEvent) => {
    const [touch] = touches;
    const mayPull = touch && touches.length === 1 && isAtTop(scroller, target) && canRefresh();
    start = mayPull ? { x: touch.clientX, y: touch.clientY } : null;
  };
  const onTouchMove = (event: TouchEvent) => {
    const [touch] = event.touches;
    if (!start || !touch) return;
    const down = touch.clientY - start.y;
    // The first move decides: sideways belongs to pagers and swipes, up to the scroller.
    const isPull = pulled === null ? down > Math.abs(touch.clientX - start.x) : down > 0;
    if (!isPull || !event.cancelable) return letGo();
    event.preventDefault();
    pulled = down / 2;
    onPull(pulled);
  };
  const letGo = () => {
    start = null;
    if (pulled !== null) onPull(0);
    pulled = null;
  };
  const onTouchEnd = () => {
    const isFar = pulled !== null && pulled >= PULL_TO_REFRESH;
    letGo();
    if (isFar) onRefresh();
  };

  let lastTurn = -Infinity;
  let turned: number | null = null;
  const onWheel = ({ timeStamp, deltaY, ctrlKey, target }: WheelEvent) => {
    // What scrolled to the top just before doesn't go on as a refresh.
    if (timeStamp - lastTurn > WHEEL_PAUSE_MS) turned = isAtTop(scroller, target) && canRefresh() ? 0 : null;
    lastTurn = timeStamp;
    if (turned === null || deltaY >= 0 || ctrlKey) return;
    turned -= deltaY;
    if (turned <= WHEEL_TO_REFRESH) return;
    turned = null;
    onRefresh();
  };

  const listening = new AbortController();
  const { signal } = listening;
  scroller.addEventListener('touchstart', onTouchStart, { passive: true, signal });
  scroller.addEventListener('touchmove', onTouchMove, { passive: false, signal });
  scroller.addEventListener('touchend', onTouchEnd, { signal });
  scroller.addEventListener('touchcancel', letGo, { signal });
  scroller.addEventListener('wheel', onWheel, { passive: true, signal });
  return () => listening.abort();
}
