import type { KeepAwake } from './types';

export const keepAwake = (() => {
  let isOver = false;
  let lock: WakeLockSentinel | undefined;
  const ask = async () => {
    if (isOver || document.visibilityState === 'hidden') return;
    try {
      const given = await navigator.wakeLock.request('screen');
      if (isOver) await given.release();
      else lock = given;
    } catch {
      // Missing in some browsers, and refused when the battery is low.
    }
  };
  void ask();
  // The browser takes it away from a page that is hidden, and doesn't give it back.
  document.addEventListener('visibilitychange', ask);
  return () => {
    isOver = true;
    document.removeEventListener('visibilitychange', ask);
    lock?.release().catch(() => {});
  };
}) satisfies KeepAwake;
