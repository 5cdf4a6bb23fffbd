import type { Area } from '../../area';
import { Refusal } from '../../refusal';
import { notifyOnce } from '../notifications/routes';
import { follows, personNamed, type Person } from './records';
import { publicRecord } from './routes';

type ByName = { Params: { username: string } };

/** Both can be sent again without doing anything twice, and are answered with the person as the viewer now sees them. */
export const area: Area = {
  routes(app, { data }) {
    const table = data.table(follows);
    const followOf = (viewer: Person, { id }: Person) =>
      table.find(({ followedId, followerId }) => followerId === viewer.id && followedId === id);

    app.post<ByName>('/api/users/:username/follow/', ({ params, viewer }) => {
      const person = personNamed(data, params.username);
      if (person.id === viewer.id) throw new Refusal(400, "You can't follow yourself.");
      if (!followOf(viewer, person)) {
        // A private account decides who follows it.
        const accepted = !person.isPrivate;
        table.insert({ followerId: viewer.id, followedId: person.id, accepted });
        notifyOnce(data, {
          personId: person.id,
          type: 'follow',
          actorId: viewer.id,
          title: `${viewer.username} ${accepted ? 'started following you' : 'wants to follow you'}`,
          data: { route: `/users/${viewer.username}` },
        });
      }
      return publicRecord(data, person, viewer);
    });

    app.delete<ByName>('/api/users/:username/follow/', ({ params, viewer }) => {
      const person = personNamed(data, params.username);
      const follow = followOf(viewer, person);
      if (follow) table.remove(follow.id);
      return publicRecord(data, person, viewer);
    });
  },
};
