import type { Area } from '../../area';
import { Refusal } from '../../refusal';
import { tellOfFollow } from './followNews';
import { publicRecord } from './publicRecords';
import { follows, personNamed, type Person } from './records';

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
        tellOfFollow(data, viewer, table.insert({ followerId: viewer.id, followedId: person.id, accepted }));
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
