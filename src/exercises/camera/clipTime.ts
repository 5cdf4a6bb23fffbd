/** Such as 1:05.3 */
export function clipTime(seconds: number): string {
  // Rounding comes first, so 59.96 gives 600 tenths and 1:00.0.
  const tenths = Math.round(seconds * 10);
  const rest = (tenths % 600) / 10;
  return `${Math.floor(tenths / 600)}:${rest.toFixed(1).padStart(4, '0')}`;
}
