/** In seconds for a kilometre. */
export function paceText(pace: number | null): string {
  if (!pace) return '–';
  const seconds = Math.round(pace);
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')} /km`;
}
