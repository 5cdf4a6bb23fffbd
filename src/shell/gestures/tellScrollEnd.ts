/** Longer than the pause between two steps of a scroller that still glides. */
const REST_MS = 120;

/** For Safari before version 26.2, which has no `scrollend`: there a scroller rests when nothing moves or holds it. */
export function tellScrollEnd(scroller: HTMLElement): () => void {
  if ('onscrollend' in window) return () => {};
  let isMoving = false;
  let isHeld = false;
  let resting: ReturnType<typeof setTimeout> | undefined;

  const wait = () => {
    clearTimeout(resting);
    if (!isMoving || isHeld) return;
    resting = setTimeout(() => {
      isMoving = false;
      scroller.dispatchEvent(new Event('scrollend'));
    }, REST_MS);
  };
  const onScroll = () => {
    isMoving = true;
    wait();
  };
  const onTouch = ({ touches }: TouchEvent) => {
    isHeld = touches.length > 0;
    wait();
  };

  const listening = new AbortController();
  const options = { passive: true, signal: listening.signal };
  scroller.addEventListener('scroll', onScroll, options);
  for (const touch of ['touchstart', 'touchend', 'touchcancel'] as const)
    scroller.addEventListener(touch, onTouch, options);
  return () => {
    clearTimeout(resting);
    listening.abort();
  };
}
