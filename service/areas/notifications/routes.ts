/*
 * Lets people read their notifications: a page of them, the number unread, and marking one or all
 * as read. Lists and counts start from `own`, which holds the viewer's rows only, and a single one
 * is checked against the viewer before it changes. Whatever is sent out goes through
 * `notificationRecord`, which replaces the bare ids by the actor's name and picture.
 */
import type { Area } from '../../area';
import { newestFirst, now } from '../../clock';
import type { Data } from '../../data';
import { page } from '../../paging';
import { people } from '../people/records';
import { Refusal } from '../../refusal';
import { seedNotifications } from './demo';
import { notifications, type Notification } from './records';

function notificationRecord(data: Data, { personId, actorId, ...notification }: Notification) {
  // Looked up at each request, so a new username shows on old notifications too. An actor who
  // can't be found is sent as null, just as when there was none.
  const actor = actorId === null ? undefined : data.table(people).get(actorId);
  return {
    ...notification,
    isRead: notification.readAt !== null,
    actor: actor ? { id: actor.id, username: actor.username, avatarUrl: actor.avatarUrl } : null,
  };
}

export const area: Area = {
  after: ['coaching', 'exercises', 'feed', 'messages', 'people', 'running', 'workouts'],
  demo: ({ data }) => seedNotifications(data),

  routes(app, { data }) {
    const table = data.table(notifications);
    const own = (personId: number) => table.having('personId', personId);

    app.get('/api/notifications/', (request) => {
      return page(request, newestFirst([...own(request.viewer.id)]), (one) => notificationRecord(data, one));
    });

    app.get('/api/notifications/unread-count/', (request) => ({
      count: own(request.viewer.id).filter((one) => one.readAt === null).length,
    }));

    app.post<{ Params: { id: string } }>('/api/notifications/:id/read/', (request) => {
      const one = table.get(request.params.id);
      // For an unknown id the left side is undefined, which is no viewer's id, so both cases end
      // in the same 404.
      if (one?.personId !== request.viewer.id) throw new Refusal(404, 'This notification does not exist.');
      // What was read before keeps its first `readAt`.
      return notificationRecord(data, one.readAt ? one : table.update(one.id, { readAt: now() }));
    });

    app.post('/api/notifications/mark-all-read/', (request, reply) => {
      const readAt = now();
      for (const one of own(request.viewer.id)) if (one.readAt === null) table.update(one.id, { readAt });
      reply.code(204).send();
    });
  },
};
