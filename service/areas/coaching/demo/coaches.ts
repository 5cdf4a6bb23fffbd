/*
 * Fills the demo data with coach profiles, the links between one coach and the clients, and that
 * coach's notes. The rows refer to people by id, looked up by username, so the people have to be
 * in the data first.
 */
import { daysAgo } from '../../../clock';
import type { Data } from '../../../data';
import { personNamed } from '../../people/records';
import { trainerNotes } from '../noteRoutes';
import { coachLinks, coachProfiles } from '../records';

/**
 * Username, coaching id and whether new clients are accepted, in the order in which seedCoaches
 * takes them apart.
 */
const COACHES = [
  ['coach', 'KVL-4821', true],
  ['rosa', 'KVL-1750', true],
  ['noah', 'KVL-3306', false],
] as const;

const CLIENTS = [
  { client: 'ana', status: 'active' },
  { client: 'ben', status: 'active', sharesNutrition: true },
  { client: 'emil', status: 'active' },
  { client: 'kofi', status: 'pending' },
] as const;

/** Oldest first. */
const NOTES: [client: string, age: number, content: string][] = [
  ['ana', 70, 'Sleep before a long run counts more than the warm-up. Eight hours, twice.'],
  ['ben', 47, 'Film one bench set a week from the side and send it to me.'],
  ['ana', 28, 'No session this week, so keep the hips moving: two easy rounds of the plan at home are enough.'],
  ['ana', 13, 'Your left hip has caught up. From now on both sides get the same weight.'],
  ['ben', 5, "Knees are fine with ten minutes of warm-up. Don't skip it on busy days."],
  ['ana', 2, 'Race pace on Thursday, so squat light before it and save the legs.'],
];

export function seedCoaches(data: Data): void {
  const idOf = (username: string) => personNamed(data, username).id;
  for (const [username, coachingId, isAcceptingClients] of COACHES) {
    data.table(coachProfiles).insert({ personId: idOf(username), coachingId, isAcceptingClients });
  }
  const coachId = idOf('coach');
  // The username is taken out and the rest of the entry is stored as it stands, so sharesNutrition
  // is set for ben and left out for the others.
  for (const { client, ...link } of CLIENTS) {
    data.table(coachLinks).insert({ ...link, coachId, clientId: idOf(client) });
  }
  for (const [client, age, content] of NOTES) {
    data.table(trainerNotes).insert({ coachId, clientId: idOf(client), content, createdAt: daysAgo(age, '20:05') });
  }
}
