/** What somebody typed, with a decimal point or comma. Null when it is empty or no number. */
export function parseOptionalNumber(text: string): number | null {
  const trimmed = text.trim().replace(',', '.');
  const number = trimmed === '' ? NaN : Number(trimmed);
  return Number.isFinite(number) ? number : null;
}

/** Halves go up, also where the machine holds a little less than the half that was typed. */
export function roundHalfUp(value: number, decimals = 0): number {
  const factor = 10 ** decimals;
  return Math.round(Number((value * factor).toPrecision(12))) / factor;
}
