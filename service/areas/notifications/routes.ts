import { isDeepStrictEqual } from 'node:util';

import type { Area } from '../../area';
import { daysAgo, newestFirst, now } from '../../clock';
import type { Data } from '../../data';
import { page } from '../../paging';
import { people, personNamed } from '../people/records';
import { Refusal } from '../../refusal';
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

const notifications = defineTable<Notification>('notifications', String);

type News = Pick<Notification, 'personId' | 'type' | 'title'> & Partial<Notification>;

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

function notificationRecord(data: Data, { personId, actorId, ...notification }: Notification) {
  const actor = actorId === null ? undefined : data.table(people).get(actorId);
  return {
    ...notification,
    isRead: notification.readAt !== null,
    actor: actor ? { id: actor.id, username: actor.username, avatarUrl: actor.avatarUrl } : null,
  };
}

export const area: Area = {
  after: ['people'],
  demo({ data }) {
    const started = 'started following you';
    const asked = 'wants to follow you';
    const news: [name: string, actor: string | null, createdAt: string, isRead: boolean, text: string][] = [
      ['ana', 'kofi', daysAgo(9, '19:42'), true, started],
      ['ana', null, daysAgo(4, '21:05'), true, 'You reached level 14'],
      ['ana', 'ines', daysAgo(2, '08:17'), false, started],
      ['ana', 'yuki', daysAgo(1, '18:31'), false, started],
      ['ana', 'jonas', daysAgo(1, '20:54'), false, started],
      ['ben', 'noah', daysAgo(6, '12:20'), true, started],
      ['ben', 'jonas', daysAgo(2, '17:09'), false, asked],
      ['ben', 'yuki', daysAgo(1, '22:40'), false, asked],
      ['coach', 'emil', daysAgo(5, '07:33'), true, started],
      ['coach', 'tomas', daysAgo(1, '09:12'), false, started],
    ];
    for (const [name, actor, createdAt, isRead, text] of news) {
      notify(data, {
        personId: personNamed(data, name).id,
        type: actor ? 'follow' : 'level_up',
        actorId: actor ? personNamed(data, actor).id : null,
        title: actor ? `${actor} ${text}` : text,
        data: actor ? { route: `/users/${actor}` } : {},
        createdAt,
        readAt: isRead ? createdAt : null,
      });
    }
  },

  routes(app, { data }) {
    const table = data.table(notifications);
    const own = (personId: number) => table.filter((one) => one.personId === personId);

    app.get('/api/notifications/', (request) => {
      return page(request, newestFirst(own(request.viewer.id)), (one) => notificationRecord(data, one));
    });

    app.get('/api/notifications/unread-count/', (request) => ({
      count: own(request.viewer.id).filter((one) => one.readAt === null).length,
    }));

    app.post<{ Params: { id: string } }>('/api/notifications/:id/read/', (request) => {
      const one = table.get(request.params.id);
      if (one?.personId !== request.viewer.id) throw new Refusal(404, 'This notification does not exist.');
      return notificationRecord(data, one.readAt ? one : table.update(one.id, { readAt: now() }));
    });

    app.post('/api/notifications/mark-all-read/', (request, reply) => {
      const readAt = now();
      for (const one of own(request.viewer.id)) if (one.readAt === null) table.update(one.id, { readAt });
      reply.code(204).send();
    });
  },
};
