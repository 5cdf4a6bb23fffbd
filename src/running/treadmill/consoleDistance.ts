const LONGEST_M = 500_000;
/** From here on, kilometres of the belt's own speed say nothing about those of the console. */
const TOLERANCE = 0.02;

/** What the runner has read off the treadmill. */
export interface ConsoleDistance {
  isValid: boolean;
  /** Null when nothing was typed. */
  metres: number | null;
}

/** From kilometres like "8.2", "8,2" or "8.2 km". */
export function readConsoleDistance(text: string): ConsoleDistance {
  if (text.trim() === '') return { isValid: true, metres: null };
  const metres = Math.round(Number.parseFloat(text.trim().replace(',', '.')) * 1000);
  return { isValid: metres > 0 && metres <= LONGEST_M, metres };
}

/** Whether the times of the estimated kilometres still hold. */
export const keepsSplits = (consoleM: number | null, estimateM: number): boolean =>
  consoleM === null || Math.abs(consoleM - estimateM) / Math.max(estimateM, 1) < TOLERANCE;
