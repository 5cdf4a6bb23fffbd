/** Seconds per kilometre; null until the figures say something. */
export const averagePace = (distanceM: number, elapsedS: number): number | null =>
  elapsedS > 10 && distanceM > 50 ? elapsedS / (distanceM / 1000) : null;
