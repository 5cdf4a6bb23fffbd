import { SECOND_TAP_MS, TAP_REACH, TAPPED_SCALE } from './ZoomableImage.types';

const EASE_MS = 300;

/**
 * Enlarges and moves `layer` within `area`: with fingers, with the mouse and its wheel, and with a touchpad. Without React,
 * at the speed of the fingers. Gives a function that ends it.
 */
export function watchZoom(area: HTMLElement, layer: HTMLElement, onTap: () => void): () => void {
  let [scale, x, y] = [1, 0, 0];
  const fingers = new Map<number, { x: number; y: number }>();
  /** What the fingers took hold of, anew whenever one joins or leaves. */
  let held = { scale, x, y, ...reachOf(fingers) };
  let hasMoved = false;
  let firstTap: ReturnType<typeof setTimeout> | undefined;

  const show = (isEased: boolean) => {
    layer.style.transition = isEased ? `transform ${EASE_MS}ms` : 'none';
    layer.style.transform = `translate(${x}px, ${y}px) scale(${scale})`;
  };
  const snapBack = () => {
    [scale, x, y] = [1, 0, 0];
    show(true);
  };
  const hold = () => (held = { scale, x, y, ...reachOf(fingers) });

  const listeners = {
    // Two clicks would mark the picture, and the browser would drag away what is marked.
    mousedown: (event: MouseEvent) => event.preventDefault(),
    pointerdown({ pointerId, clientX, clientY }: PointerEvent) {
      if (fingers.size === 0) hasMoved = false;
      area.setPointerCapture(pointerId);
      fingers.set(pointerId, { x: clientX, y: clientY });
      hold();
    },
    pointermove({ pointerId, clientX, clientY }: PointerEvent) {
      if (!fingers.has(pointerId)) return;
      fingers.set(pointerId, { x: clientX, y: clientY });
      const now = reachOf(fingers);
      const [right, down] = [now.middleX - held.middleX, now.middleY - held.middleY];
      hasMoved ||= fingers.size > 1 || Math.hypot(right, down) > TAP_REACH;
      if (!hasMoved) return;
      if (fingers.size > 1) scale = Math.max(1, (held.scale * now.spread) / held.spread);
      if (scale > 1) [x, y] = [held.x + right, held.y + down];
      show(false);
    },
    pointerup({ pointerId }: PointerEvent) {
      if (!fingers.delete(pointerId)) return;
      if (scale === 1) snapBack();
      hold();
    },
    click() {
      if (hasMoved) return;
      if (firstTap === undefined) {
        firstTap = setTimeout(onTap, SECOND_TAP_MS);
        return;
      }
      clearTimeout(firstTap);
      firstTap = undefined;
      if (scale > 1) return snapBack();
      scale = TAPPED_SCALE;
      show(true);
    },
    wheel(event: WheelEvent) {
      event.preventDefault();
      // Two fingers on a touchpad come as a wheel with small steps.
      const grown = Math.max(1, scale * Math.exp(-event.deltaY / (event.ctrlKey ? 100 : 400)));
      if (grown === 1) return snapBack();
      // What is under the pointer stays there.
      const { left, top, width, height } = area.getBoundingClientRect();
      const [right, down] = [event.clientX - left - width / 2, event.clientY - top - height / 2];
      [x, y] = [right - ((right - x) * grown) / scale, down - ((down - y) * grown) / scale];
      scale = grown;
      show(false);
    },
  };

  const ending = new AbortController();
  const on = (name: string, listener: (event: never) => void) =>
    area.addEventListener(name, listener as EventListener, { signal: ending.signal, passive: false });
  for (const [name, listener] of Object.entries(listeners)) on(name, listener);
  on('pointercancel', listeners.pointerup);
  return () => {
    ending.abort();
    clearTimeout(firstTap);
  };
}

/** The middle between the fingers, and how far apart the first two are. */
function reachOf(fingers: ReadonlyMap<number, { x: number; y: number }>) {
  const [first, second = first] = fingers.values();
  if (!first || !second) return { middleX: 0, middleY: 0, spread: 0 };
  return {
    middleX: (first.x + second.x) / 2,
    middleY: (first.y + second.y) / 2,
    spread: Math.hypot(first.x - second.x, first.y - second.y) || 1,
  };
}
