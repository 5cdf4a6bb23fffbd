import type { Data } from '../../data';
import { people, type Person } from '../people/records';
import { Refusal } from '../../refusal';
import { defineTable } from '../../table';

interface CoachProfile {
  id: string;
  personId: number;
  coachingId: string;
  isAcceptingClients: boolean;
}

interface CoachLink {
  id: string;
  coachId: number;
  clientId: number;
  /** Pending until the coach has answered. */
  status: 'pending' | 'active';
  /** The client lets this coach see targets, the last week and the weight's trend, never single meals. */
  sharesNutrition?: boolean;
}

export const coachProfiles = defineTable<CoachProfile>('coachProfiles', String);
export const coachLinks = defineTable<CoachLink>('coachLinks', String);

export const activeLink = (data: Data, coachId: number, clientId: number): Readonly<CoachLink> | undefined =>
  data
    .table(coachLinks)
    .find((link) => link.coachId === coachId && link.clientId === clientId && link.status === 'active');

/** Everybody whom somebody coaches now, by their ids. */
export const clientIdsOf = (data: Data, coachId: number): Set<number> =>
  new Set(
    data
      .table(coachLinks)
      .filter((link) => link.coachId === coachId && link.status === 'active')
      .map((link) => link.clientId),
  );

/** A client of the viewer. Whoever isn't is refused in the same words, whether or not there is such an account. */
export function clientFor(data: Data, viewer: Person, id: number): Person {
  const client = data.table(people).get(id);
  if (!client || !activeLink(data, viewer.id, id)) throw new Refusal(403, 'This person is not your client.');
  return client;
}
