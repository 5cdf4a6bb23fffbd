import { isDeepStrictEqual } from 'node:util';

import { now } from '../../clock';
import type { Data } from '../../data';
import { defineTable } from '../../table';

export interface Notification {
  id: string;
  personId: number;
  type: string;
  /** Who caused it; null when Kavel itself speaks. */
  actorId: number | null;
  targetType: string;
  targetId: string;
  title: string;
  body: string;
  data: Record<string, unknown>;
  readAt: string | null;
  createdAt: string;
  updatedAt: string;
}

export const notifications = defineTable<Notification>('notifications', String);

export type News = Pick<Notification, 'personId' | 'type' | 'title'> & Partial<Notification>;

/** Other areas tell people about what happened through this. */
export function notify(data: Data, news: News): void {
  const createdAt = news.createdAt ?? now();
  data.table(notifications).insert({
    actorId: null,
    targetType: '',
    targetId: '',
    body: '',
    data: {},
    readAt: null,
    updatedAt: createdAt,
    ...news,
    createdAt,
  });
}

/** For what can be taken back and done again: they hear of it the first time only. */
export function notifyOnce(data: Data, news: News): void {
  const { actorId, data: about = {}, personId, type } = news;
  const isSame = (one: Notification) =>
    one.personId === personId &&
    one.type === type &&
    one.actorId === actorId &&
    one.targetId === news.targetId &&
    isDeepStrictEqual(one.data, about);
  if (!data.table(notifications).find(isSame)) notify(data, news);
}
