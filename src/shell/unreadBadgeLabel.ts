/** How many are unread, as a badge has room for it. */
export const unreadBadgeLabel = (count: number): string => (count > 99 ? '99+' : String(Math.max(0, count)));
