export const now = () => new Date().toISOString();

/** A moment on an earlier day, for demo data that looks lived in whenever the service first starts. */
export function daysAgo(days: number, time: `${number}:${number}`): string {
  const [hours, minutes] = time.split(':').map(Number);
  const date = new Date();
  date.setDate(date.getDate() - days);
  date.setHours(hours ?? 0, minutes, 0, 0);
  return date.toISOString();
}
