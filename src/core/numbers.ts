/** As on a clock: 5 is "05". */
export const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** Halves go up, also where the machine holds a little less than the half that was typed. */
export function roundHalfUp(value: number, decimals = 0): number {
  const factor = 10 ** decimals;
  return Math.round(Number((value * factor).toPrecision(12))) / factor;
}
