import { duration } from '@/shell/theme';
import { prefersReducedMotion } from '@/shell/widgets/look/reducedMotion';

import { FARTHEST_PX, FRICTION, HOLD_MS, REPLY_PX } from './RowGestures.types';

export type Pull = 'none' | 'short' | 'enough';

interface FingerHandlers {
  /** Where the row can be pulled to: 1 to the right, -1 to the left. */
  direction: 1 | -1;
  onHold?(): void;
  /** How far the row is pulled has become another matter. */
  onPull(pull: Pull): void;
  onReply(): void;
}

/** A finger that rests moves less. */
const SLIP_PX = 10;

// A finger that only stops a list on its way is no tap on the row under it.
const SCROLLED_MS = 60;
let scrolledAt = -Infinity;
document.addEventListener('scroll', (event) => (scrolledAt = event.timeStamp), { capture: true, passive: true });

/**
 * For a finger that has just come down on a row: it may rest there, pull the row aside, or go on to scroll. Listens only
 * while it is down, so that rows cost nothing before.
 */
export function followFinger(down: TouchEvent, row: HTMLElement, { direction, ...on }: FingerHandlers): void {
  const [start] = down.touches;
  if (!start || down.touches.length > 1 || down.timeStamp - scrolledAt < SCROLLED_MS) return;
  let from = start.clientX;
  let pulled = 0;
  let pull: Pull = 'none';

  const listening = new AbortController();
  const leave = () => {
    clearTimeout(resting);
    listening.abort();
  };
  const hold = () => {
    leave();
    on.onHold?.();
  };
  const resting = on.onHold && setTimeout(hold, HOLD_MS);

  const setPull = (now: Pull) => {
    if (now !== pull) on.onPull(now);
    pull = now;
  };
  const move = ({ touches }: TouchEvent) => {
    const [touch] = touches;
    if (!touch || touches.length > 1) return release();
    if (pull === 'none') {
      const [x, y] = [(touch.clientX - from) * direction, Math.abs(touch.clientY - start.clientY)];
      if (Math.max(Math.abs(x), y) < SLIP_PX) return;
      if (x < y) return leave();
      clearTimeout(resting);
      from = touch.clientX;
    }
    pulled = Math.min(FARTHEST_PX, Math.max(0, ((touch.clientX - from) * direction) / FRICTION));
    row.style.transform = `translateX(${direction * pulled}px)`;
    setPull(pulled > REPLY_PX ? 'enough' : 'short');
  };
  const release = () => {
    leave();
    if (pull === 'none') return;
    const { transform } = row.style;
    row.style.transform = '';
    const back = prefersReducedMotion() ? undefined : row.animate?.({ transform: [transform, 'none'] }, duration.fast);
    if (back) back.onfinish = () => setPull('none');
    else setPull('none');
  };
  const letGo = () => {
    const isReply = pull === 'enough';
    release();
    if (isReply) on.onReply();
  };

  // What a finger came down on hears of it to the end, wherever it goes and whatever happens to the row.
  const options = { passive: true, signal: listening.signal };
  const target = down.target as HTMLElement;
  target.addEventListener('touchmove', move, options);
  target.addEventListener('touchend', letGo, options);
  target.addEventListener('touchcancel', release, options);
}
