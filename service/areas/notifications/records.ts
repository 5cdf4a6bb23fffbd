import { isDeepStrictEqual } from 'node:util';

import type { NotificationKind } from '../../../src/core/contract/notifications';
import { now } from '../../clock';
import type { Data } from '../../data';
import { defineTable } from '../../table';
import { pushNews } from '../push/news';

export interface Notification {
  id: string;
  personId: number;
  type: NotificationKind;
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
  const told = data.table(notifications).insert({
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
  pushNews(data, told);
}

const isAbout =
  ({ actorId, data = {}, personId, targetId = '', type }: News) =>
  (one: Notification) =>
    one.personId === personId &&
    one.type === type &&
    one.actorId === actorId &&
    one.targetId === targetId &&
    isDeepStrictEqual(one.data, data);

/** For what can be taken back and done again: they hear of it the first time only. */
export function notifyOnce(data: Data, news: News): void {
  if (!data.table(notifications).find(isAbout(news))) notify(data, news);
}

/** For what counts each time, as a question does that waits for an answer: the latest stands for all before it. */
export function notifyAnew(data: Data, news: News): void {
  const table = data.table(notifications);
  for (const { id } of table.filter(isAbout(news))) table.remove(id);
  notify(data, news);
}
