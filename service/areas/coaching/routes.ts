import type { Area } from '../../area';
import { record, text } from '../../input';
import { displayName, findPerson, people, personNamed } from '../people/records';
import { Refusal } from '../../refusal';
import { coachLinks, coachProfiles } from './records';
import { notify } from '../notifications/records';
import { searchPeople } from '../people/routes';

const readSearch = record({ q: text() });
const readLink = record({ coach_username: text() });

export const area: Area = {
  after: ['people'],
  demo({ data }) {
    const idOf = (username: string) => personNamed(data, username).id;
    for (const [username, coachingId, isAcceptingClients] of [
      ['coach', 'KVL-4821', true],
      ['rosa', 'KVL-1750', true],
      ['noah', 'KVL-3306', false],
    ] as const) {
      data.table(coachProfiles).insert({ personId: idOf(username), coachingId, isAcceptingClients });
    }
    data.table(coachLinks).insert({ coachId: idOf('coach'), clientId: idOf('ana'), status: 'active' });
    data.table(coachLinks).insert({ coachId: idOf('coach'), clientId: idOf('ben'), status: 'active' });
  },

  routes(app, { data }) {
    const profiles = data.table(coachProfiles);
    const links = data.table(coachLinks);
    const isAccepting = (personId: number) =>
      profiles.find((profile) => profile.personId === personId && profile.isAcceptingClients) !== undefined;
    const findLink = (coachId: number, clientId?: number) =>
      links.find((link) => link.coachId === coachId && link.clientId === clientId);

    // People look for their trainer while they sign up.
    app.get('/api/coaching/find-coach/', { config: { signIn: 'optional' } }, ({ query, visitor }) => {
      const coaches = data.table(people).filter((person) => isAccepting(person.id) && person.id !== visitor?.id);
      return searchPeople(coaches, readSearch(query).q).map((coach) => ({
        id: coach.id,
        username: coach.username,
        displayName: displayName(coach),
        avatarUrl: coach.avatarUrl,
        connectionStatus: findLink(coach.id, visitor?.id)?.status ?? 'none',
      }));
    });

    app.post('/api/coaching/link-by-username/', ({ body, viewer }) => {
      const coach = findPerson(data, readLink(body).coach_username.trim().toLowerCase());
      if (!coach || !isAccepting(coach.id)) throw new Refusal(404, 'There is no coach of that name who takes clients.');
      if (coach.id === viewer.id) throw new Refusal(400, 'You can not be your own coach.');
      const known = findLink(coach.id, viewer.id);
      if (known) return { id: known.id, status: known.status };

      const link = links.insert({ coachId: coach.id, clientId: viewer.id, status: 'pending' });
      notify(data, {
        personId: coach.id,
        type: 'coach_request',
        actorId: viewer.id,
        targetType: 'coach_link',
        targetId: link.id,
        title: `${viewer.username} would like to train with you`,
      });
      return { id: link.id, status: link.status };
    });
  },
};
