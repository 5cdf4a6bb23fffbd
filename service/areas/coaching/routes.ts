/*
 * Links people to coaches, from the search through the request to the coach's answer. A link
 * starts as pending and tells the coach. Accepting makes it active and tells the client, while
 * declining removes the row, so there is no stored state for a refusal. The two ways to ask, by
 * username and by coaching id, both end in `request`, which keeps one link for each pair of coach
 * and client. Every route reads the same two tables, so an answer shows at once in the lists of
 * both sides.
 */
import type { Area } from '../../area';
import { id, oneOf, record, text } from '../../input';
import { displayName, findPerson, people, type Person } from '../people/records';
import { Refusal } from '../../refusal';
import { seedCoaches } from './demo/coaches';
import { coachLinks, coachProfiles } from './records';
import { notify } from '../notifications/records';
import { searchPeople } from '../people/routes';

const readSearch = record({ q: text() });
const readName = record({ coach_username: text() });
const readCoachingId = record({ coaching_id: id });
const readAnswer = record({ action: oneOf('accept', 'decline') });

/** How coaches and clients find each other. */
export const area: Area = {
  after: ['people'],
  demo: ({ data }) => seedCoaches(data),

  routes(app, { data }) {
    const profiles = data.table(coachProfiles);
    const links = data.table(coachLinks);
    // Somebody without a profile is no coach, and a coach whose profile is closed counts the same
    // here: both give false.
    const isAccepting = (personId: number) =>
      profiles.find((profile) => profile.personId === personId && profile.isAcceptingClients) !== undefined;
    // Finds pending links as well as active ones. A visitor who isn't signed in has no id, and
    // undefined equals no stored client id, so they get no link and the search answers "none".
    const findLink = (coachId: number, clientId?: number) =>
      links.find((link) => link.coachId === coachId && link.clientId === clientId);
    // The typed id is trimmed and put in capitals, so " ab12 " finds "AB12". Stored ids must
    // therefore be in capitals, or they would never match. A coach who takes nobody is not found
    // either.
    const coachWithId = (coachingId: string) => {
      const wanted = coachingId.trim().toUpperCase();
      const profile = profiles.find((one) => one.coachingId === wanted && one.isAcceptingClients);
      return profile && data.table(people).get(profile.personId);
    };

    // People look for their trainer while they sign up.
    app.get('/api/coaching/find-coach/', { config: { signIn: 'optional' } }, ({ query, visitor }) => {
      // Coaches don't find themselves. Without a visitor the second test holds for everybody, so
      // nobody is left out.
      const coaches = data.table(people).filter((person) => isAccepting(person.id) && person.id !== visitor?.id);
      return searchPeople(coaches, readSearch(query).q).map((coach) => ({
        id: coach.id,
        username: coach.username,
        displayName: displayName(coach),
        avatarUrl: coach.avatarUrl,
        connectionStatus: findLink(coach.id, visitor?.id)?.status ?? 'none',
      }));
    });

    // Shared by both ways to ask. The coach may be undefined, so callers can pass on a failed
    // search and leave the refusal to this function.
    const request = (viewer: Person, coach: Person | undefined) => {
      if (!coach || !isAccepting(coach.id)) throw new Refusal(404, 'There is no coach of that name who takes clients.');
      if (coach.id === viewer.id) throw new Refusal(400, 'You can not be your own coach.');
      // Whatever link exists is answered as it stands, without a second row or notice. Nothing is
      // awaited between this search and the insert, so two requests can't slip in between each
      // other.
      const known = findLink(coach.id, viewer.id);
      if (known) return { id: Number(known.id), status: known.status };

      const link = links.insert({ coachId: coach.id, clientId: viewer.id, status: 'pending' });
      notify(data, {
        personId: coach.id,
        type: 'coach_request',
        actorId: viewer.id,
        targetType: 'coach_link',
        targetId: link.id,
        title: `${viewer.username} would like to train with you`,
      });
      // Links have string ids in the table, but the answers of these routes carry them as numbers.
      return { id: Number(link.id), status: link.status };
    };

    app.post('/api/coaching/link-by-username/', ({ body, viewer }) =>
      request(viewer, findPerson(data, readName(body).coach_username.trim().replace(/^@/, '').toLowerCase())),
    );
    app.post('/api/coaching/link/', ({ body, viewer }) =>
      request(viewer, coachWithId(readCoachingId(body).coaching_id)),
    );
    // An id that fits nobody is a normal answer here, with valid set to false, so a form can check
    // it while somebody types.
    app.get('/api/coaching/lookup/', ({ query }) => {
      const coach = coachWithId(readCoachingId(query).coaching_id);
      return coach ? { valid: true, username: coach.username, displayName: displayName(coach) } : { valid: false };
    });

    app.patch<{ Params: { id: string } }>('/api/coaching/link/:id/', ({ body, params, viewer }) => {
      const { action } = readAnswer(body);
      const link = links.get(params.id);
      // Declining removes the link, so declining a second time ends here with a 404.
      if (!link) throw new Refusal(404, 'This request is no longer open.');
      if (link.coachId !== viewer.id) throw new Refusal(403, 'Only the coach can answer this request.');
      if (action === 'decline') {
        // An active link is not ended by this route. Only a pending one can be declined.
        if (link.status === 'active') throw new Refusal(409, 'You have accepted this request already.');
        // After the removal there is no link between the two, so the same client can ask again and
        // the coach is told anew.
        links.remove(link.id);
        return { id: Number(link.id), status: 'declined' };
      }
      // Only the step from pending to active writes and notifies. Accepting again skips this block
      // and gets the same answer as the first time.
      if (link.status === 'pending') {
        links.update(link.id, { status: 'active' });
        notify(data, {
          personId: link.clientId,
          type: 'coach_accepted',
          actorId: viewer.id,
          targetType: 'coach_link',
          targetId: link.id,
          title: `${viewer.username} is your coach now`,
        });
      }
      return { id: Number(link.id), status: 'active' };
    });

    // Open requests first: somebody waits for an answer.
    app.get('/api/coaching/clients/', ({ viewer }) =>
      links
        .filter((link) => link.coachId === viewer.id)
        .sort((a, b) => Number(a.status === 'active') - Number(b.status === 'active'))
        .flatMap((link) => {
          const client = data.table(people).get(link.clientId);
          // A link whose person no longer exists is left out of the list instead of failing the
          // whole request.
          if (!client) return [];
          const { avatarUrl, firstName, id: clientId, lastName, username } = client;
          const about = { id: clientId, username, firstName, lastName, avatarUrl };
          return [{ linkId: Number(link.id), status: link.status, client: about }];
        }),
    );

    // The client's side of the same links, with pending ones included, so that they see which
    // requests are still unanswered.
    app.get('/api/coaching/coaches/', ({ viewer }) =>
      links
        .filter((link) => link.clientId === viewer.id)
        .flatMap((link) => {
          const coach = data.table(people).get(link.coachId);
          if (!coach) return [];
          const about = { coachUsername: coach.username, coachDisplayName: displayName(coach) };
          return [{ id: Number(link.id), status: link.status, ...about, coachAvatarUrl: coach.avatarUrl }];
        }),
    );
  },
};
