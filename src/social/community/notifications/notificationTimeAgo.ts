import { formatRelative } from '@/core/format';

const WEEK_MS = 7 * 24 * 60 * 60 * 1000;

/** How long ago the server told of something: now, 5m, 3h, 2d, 4w; after that the day itself. */
export function notificationTimeAgo(time: string | null | undefined, now = Date.now()): string {
  const weeks = Math.floor((now - Date.parse(time ?? '')) / WEEK_MS);
  return weeks >= 1 && weeks < 5 ? `${weeks}w` : formatRelative(time ?? '', now);
}
