/** The whole text: "1h 5m 20s", with any of the three left out. */
const WITH_UNITS = /^(?:(\d+)h)?\s*(?:(\d+)m)?\s*(?:(\d+)s)?$/;

const inSeconds = (hours: number, minutes: number, seconds: number) => hours * 3600 + minutes * 60 + seconds;

/** The seconds of a time as people type it: "45:30", "1:05:20", "1h 5m" or "45", which is minutes. Null when it is none. */
export function parseDuration(typed: string): number | null {
  const text = typed.trim().toLowerCase();
  if (text === '') return null;
  const units = WITH_UNITS.exec(text);
  if (units) return inSeconds(Number(units[1] ?? 0), Number(units[2] ?? 0), Number(units[3] ?? 0));

  const parts = text.replace(',', '.').split(':').map(Number);
  if (parts.length > 3 || !parts.every((part) => Number.isFinite(part) && part >= 0)) return null;
  const [seconds, minutes, hours = 0] = parts.length === 1 ? [0, ...parts] : parts.reverse();
  return inSeconds(hours, minutes!, seconds!);
}
