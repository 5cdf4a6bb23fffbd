const FRAME_MS = 1000 / 60;
/** So many frames in time make up for one that is lost. */
const FRAMES_PER_LOST = 100;
const LIMIT = 2 * FRAMES_PER_LOST;

/**
 * Says whether a moving list can afford to draw whole cards. Each frame in time earns a little credit, and a lost one costs
 * much. There are whole cards once the credit is full, and until it is used up: so a slow device, which loses frames over
 * sketches too, rarely tries, and a single hitch changes nothing on a quick one.
 */
export function createFrameCredit() {
  let credit = 0;
  let isGood = false;
  let before: number | undefined;
  return {
    /** For every frame while the list moves. */
    note(time: number): void {
      const lost = before === undefined ? 0 : Math.round((time - before) / FRAME_MS) - 1;
      before = time;
      credit = Math.max(-LIMIT, Math.min(credit + (lost > 0 ? -lost * FRAMES_PER_LOST : 1), LIMIT));
      if (credit <= 0) isGood = false;
      if (credit === LIMIT) isGood = true;
    },
    /** No frames are needed until the next one is noted. */
    pause: () => void (before = undefined),
    isGood: () => isGood,
  };
}
