import { readNumber, type NumberKind } from '@/shell/form/typedNumber';

export const CONSOLE_DISTANCE: NumberKind = { toThousandths: true, min: 0.01, max: 500, unit: 'km' };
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
  const { value, problem } = readNumber(text, CONSOLE_DISTANCE);
  return { isValid: problem === '', metres: value === null ? null : Math.round(value * 1000) };
}

/** Whether the times of the estimated kilometres still hold. */
export const keepsSplits = (consoleM: number | null, estimateM: number): boolean =>
  consoleM === null || Math.abs(consoleM - estimateM) / Math.max(estimateM, 1) < TOLERANCE;
