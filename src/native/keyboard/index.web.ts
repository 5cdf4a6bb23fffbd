import type { SubscribeKeyboard } from './types';

/** More than a browser's own bars take, less than any keyboard. */
const LEAST_KEYBOARD_HEIGHT = 150;

/** The keyboard covers the page without changing its size; only the part that stays visible shrinks. */
export const subscribeKeyboard = ((listener: (shown: boolean) => void) => {
  const viewport = window.visualViewport;
  if (!viewport) return () => {};
  const isShown = () => window.innerHeight - viewport.height * viewport.scale > LEAST_KEYBOARD_HEIGHT;
  let shown = isShown();
  const onResize = () => {
    if (isShown() === shown) return;
    shown = !shown;
    listener(shown);
  };
  viewport.addEventListener('resize', onResize);
  return () => viewport.removeEventListener('resize', onResize);
}) satisfies SubscribeKeyboard;
