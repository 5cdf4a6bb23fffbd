/** What a drawing looks like at a point of its time, which goes from 0 to 1. */
export interface Frame {
  at: number;
  opacity: number;
  scale: number;
}

export interface Motion {
  durationMs: number;
  frames: readonly Frame[];
}

const FRAME_MS = 25;
const SPRING = { damping: 10, stiffness: 220, restsAfterMs: 1400 };
const STAYS_MS = 200;
const FADES_MS = 250;

/** From 0 past 1 and back to it, as a weight on a spring. */
function springAt(ms: number): number {
  const decay = SPRING.damping / 2;
  const speed = Math.sqrt(SPRING.stiffness - decay ** 2);
  const s = ms / 1000;
  return 1 - Math.exp(-decay * s) * (Math.cos(speed * s) + (decay / speed) * Math.sin(speed * s));
}

/** The heart that answers a double tap. */
function burst(): Motion {
  const durationMs = SPRING.restsAfterMs + STAYS_MS + FADES_MS;
  const frames = Array.from({ length: durationMs / FRAME_MS + 1 }, (_, index) => {
    const ms = index * FRAME_MS;
    const size = ms <= SPRING.restsAfterMs ? springAt(ms) : Math.min(1, (durationMs - ms) / FADES_MS);
    return { at: ms / durationMs, opacity: Math.min(1, size), scale: 0.4 + 0.75 * size };
  });
  return { durationMs, frames };
}

const flash: Motion = {
  durationMs: 500,
  frames: [
    { at: 0, opacity: 1, scale: 1 },
    { at: 1, opacity: 0, scale: 1 },
  ],
};

export const motions = { flash, burst: burst() };
