/*
 * Lets an account decide on requests to follow it and drop followers whom it had let in. A request
 * and a follow are the same row of the follows table, told apart by `accepted`: accepting hands
 * the row to `acceptRequest`, refusing and dropping remove it.
 */
import type { Area } from '../../area';
import { page } from '../../paging';
import { Refusal } from '../../refusal';
import { acceptRequest } from './followNews';
import { displayName, follows, people, personNamed, type Person } from './records';

type ById = { Params: { id: string } };

/** Who may follow a private account: its owner decides, and can change their mind. */
export const area: Area = {
  routes(app, { data }) {
    const table = data.table(follows);

    app.get('/api/me/follow-requests/', (request) => {
      const waiting = table.filter(({ accepted, followedId }) => !accepted && followedId === request.viewer.id);
      return page(request, waiting.reverse(), ({ id, followerId }) => {
        const requester = data.table(people).get(followerId)!;
        const { avatarUrl, username } = requester;
        return { id, requester: { id: followerId, username, displayName: displayName(requester) || null, avatarUrl } };
      });
    });

    // Gives undefined both for an unknown id and for somebody else's request, so that an answer
    // never tells which it was.
    const requestTo = (viewer: Person, id: string) => {
      const request = table.get(id);
      return request?.followedId === viewer.id ? request : undefined;
    };

    app.post<ById>('/api/me/follow-requests/:id/', ({ params, viewer }, reply) => {
      const request = requestTo(viewer, params.id);
      if (!request) throw new Refusal(404, 'This request has been withdrawn.');
      // A repeated POST stops here, or the requester would hear of the same acceptance twice.
      if (!request.accepted) acceptRequest(data, viewer, request);
      reply.code(204).send();
    });

    app.delete<ById>('/api/me/follow-requests/:id/', ({ params, viewer }, reply) => {
      const request = requestTo(viewer, params.id);
      // Without this check a late refusal would remove somebody who is a follower by now.
      if (request?.accepted) throw new Refusal(409, 'This request has been accepted already.');
      if (request) table.remove(request.id);
      reply.code(204).send();
    });

    app.delete<{ Params: { username: string } }>('/api/me/followers/:username/', ({ params, viewer }, reply) => {
      const { id } = personNamed(data, params.username);
      // A request that still waits does not match and stays.
      const follow = table.find((one) => one.accepted && one.followerId === id && one.followedId === viewer.id);
      if (follow) table.remove(follow.id);
      reply.code(204).send();
    });
  },
};
