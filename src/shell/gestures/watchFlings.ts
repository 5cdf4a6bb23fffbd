/** A finger that stays down longer is reading along, not throwing. */
const MAX_MS = 400;
const MIN_PX = 60;
/** How much further to the side than up or down. */
const SLANT = 2;

/** What moves to the side itself has the fling: a row that scrolls, a card that is swiped, a field's text. */
function isTaken(area: HTMLElement, target: EventTarget | null): boolean {
  for (let element = target as HTMLElement | null; element && element !== area; element = element.parentElement) {
    if (element.matches('input, textarea, [contenteditable]')) return true;
    const { overflowX, touchAction } = getComputedStyle(element);
    if (touchAction === 'none' || touchAction === 'pan-y') return true;
    if (/auto|scroll/.test(overflowX) && element.scrollWidth > element.clientWidth) return true;
  }
  return false;
}

/**
 * Tells of quick sweeps of one finger to the side: 1 to the left, -1 to the right. It only looks on, so that scrolling
 * and marking text stay as they are; pointer events would end as soon as the browser begins to scroll.
 */
export function watchFlings(area: HTMLElement, onFling: (direction: 1 | -1) => void): () => void {
  let start: { x: number; y: number; time: number } | null = null;

  const onStart = ({ touches, target, timeStamp }: TouchEvent) => {
    const [touch] = touches;
    const isOne = touch && touches.length === 1 && !isTaken(area, target);
    start = isOne ? { x: touch.clientX, y: touch.clientY, time: timeStamp } : null;
  };
  const onEnd = ({ changedTouches, timeStamp }: TouchEvent) => {
    const [touch] = changedTouches;
    if (!start || !touch) return;
    const [x, y] = [touch.clientX - start.x, touch.clientY - start.y];
    const isFling = timeStamp - start.time < MAX_MS && Math.abs(x) > Math.max(MIN_PX, SLANT * Math.abs(y));
    start = null;
    if (isFling && !document.getSelection()?.toString()) onFling(x < 0 ? 1 : -1);
  };
  const onCancel = () => {
    start = null;
  };

  const listening = new AbortController();
  const options = { passive: true, signal: listening.signal };
  area.addEventListener('touchstart', onStart, options);
  area.addEventListener('touchend', onEnd, options);
  area.addEventListener('touchcancel', onCancel, options);
  return () => listening.abort();
}
