/*
 * Turns whatever the server answers about a notification into a `NotificationItem` with each field
 * filled in, so that the list, the rows and the routing need not test for missing ones. The page
 * loads and the marks in the store both pass through `normalizeNotification`.
 */
import { getFullUrl } from '@/core/api/address';
import { read } from '@/core/api/fields';

/** Who caused a notification. */
export interface NotificationActor {
  id: number;
  username: string;
  avatarUrl: string | null;
}

/** Something that the server tells the viewer. */
export interface NotificationItem {
  id: string;
  type: string;
  /** Null when Kavel itself speaks. */
  actor: NotificationActor | null;
  targetType: string;
  targetId: string;
  title: string;
  body: string;
  /** Whatever the server sends along. `notificationTargetRoute` knows what to read in it. */
  data: Record<string, unknown>;
  isRead: boolean;
  /**
   * Null as long as no time is known; `withRead` fills in its own time only then.
   */
  readAt: string | null;
  createdAt: string;
  updatedAt: string;
}

/**
 * `typeof` gives 'object' for null and for arrays too, hence the two further tests.
 */
const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

function actorOf(actor: unknown): NotificationActor | null {
  if (!isRecord(actor)) return null;
  const { number, text } = read(actor);
  return { id: number('id'), username: text('username'), avatarUrl: getFullUrl(text('avatarUrl')) };
}

export function normalizeNotification(answer: unknown): NotificationItem {
  const { value, text, flag } = read(answer);
  // Anything but a plain object becomes `{}` below, so that `data` can be read by name without a
  // check.
  const data = value('data');
  return {
    id: text('id'),
    type: text('type'),
    actor: actorOf(value('actor')),
    targetType: text('targetType'),
    targetId: text('targetId'),
    title: text('title'),
    body: text('body'),
    data: isRecord(data) ? data : {},
    isRead: flag('isRead'),
    readAt: text('readAt') || null,
    createdAt: text('createdAt'),
    updatedAt: text('updatedAt'),
  };
}
