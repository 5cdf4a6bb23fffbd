/*
 * Turns coach mode on for a person and switches whether they accept clients. Each person has at
 * most one profile, created on the first request with a coaching id that no other profile has. The
 * handlers change the table first and then build their reply with answer, which reads the profile
 * anew.
 */
import { randomInt } from 'node:crypto';

import type { Area } from '../../area';
import { flag, record } from '../../input';
import type { Person } from '../people/records';
import { Refusal } from '../../refusal';
import { coachProfiles } from './records';

const readSwitch = record({ is_accepting_clients: flag });

/** Whoever wants to coach others gets an id that these can name. */
export const area: Area = {
  routes(app, { data }) {
    const table = data.table(coachProfiles);
    const profileOf = ({ id }: Person) => table.find((profile) => profile.personId === id);
    const answer = (viewer: Person) => {
      const profile = profileOf(viewer);
      if (!profile) throw new Refusal(404, 'Coach mode is not enabled.');
      const { coachingId, isAcceptingClients } = profile;
      return { coachingId, username: viewer.username, isAcceptingClients };
    };
    const freeId = (): string => {
      // The upper bound is exclusive, so the number runs from 1000 to 9999 and has four digits.
      const coachingId = `KVL-${randomInt(1000, 10_000)}`;
      // A number already in use leads to another draw.
      return table.find((profile) => profile.coachingId === coachingId) ? freeId() : coachingId;
    };

    // Most people coach nobody: that is an answer like any other, and no failure.
    app.get('/api/coaching/profile/', ({ viewer }) => (profileOf(viewer) ? answer(viewer) : null));

    app.post('/api/coaching/profile/', ({ viewer }) => {
      // Asking again keeps the id that clients may already know, and the switch as it was.
      if (!profileOf(viewer)) {
        table.insert({ personId: viewer.id, coachingId: freeId(), isAcceptingClients: true });
      }
      return answer(viewer);
    });

    app.post('/api/coaching/toggle-coach-mode/', ({ viewer, body }) => {
      const { is_accepting_clients: isAcceptingClients } = readSwitch(body);
      const profile = profileOf(viewer);
      // Without a profile nothing is stored, and answer then refuses with 404.
      if (profile) table.update(profile.id, { isAcceptingClients });
      return answer(viewer);
    });
  },
};
