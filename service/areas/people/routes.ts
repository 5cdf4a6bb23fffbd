/*
 * Fills the demo community and answers searches, profiles and lists of followers for signed-in
 * people and visitors alike. Each route finds its people first and then has them turned into
 * public records as the visitor may see them. A profile is answered for private accounts too,
 * whereas the lists go through `profileFor`, which refuses strangers.
 */
import type { FastifyRequest } from 'fastify';

import type { Area } from '../../area';
import { optional, record, text } from '../../input';
import { page } from '../../paging';
import { DEMO_PEOPLE, demoPerson } from './demo';
import { publicRecord, publicRecords } from './publicRecords';
import { displayName, follows, people, personNamed, profileFor, type Follow, type Person } from './records';

const MAX_FOUND = 20;
const readSearch = record({ q: optional(text(), '') });

/** Letters that are no others with an accent, although people type them so. */
const PLAIN_LETTERS: Record<string, string> = { æ: 'ae', đ: 'd', ı: 'i', ł: 'l', ø: 'o', ß: 'ss' };

/** Nobody has to type accents to find a name that has some. */
const simplified = (words: string) =>
  words
    .toLowerCase()
    .normalize('NFD')
    .replace(/\p{Diacritic}/gu, '')
    .replace(/[æđıłøß]/g, (letter) => PLAIN_LETTERS[letter]!);

/** People whose name or user name has `words` in it, the closest names first. */
export function searchPeople(all: Person[], words: string): Person[] {
  const wanted = simplified(words.trim().replace(/^@/, ''));
  // Every name contains the empty string, so a blank search or a lone @ would otherwise match
  // everybody.
  if (!wanted) return [];
  // 0 is a user name that starts with the words, 1 is a match anywhere in either name, 2 is no
  // match: 'thandi' gives thandiwe a 0.
  const rank = (person: Person) => {
    if (person.username.startsWith(wanted)) return 0;
    return simplified(`${person.username} ${displayName(person)}`).includes(wanted) ? 1 : 2;
  };
  // Ranks are worked out once per person, before sorting, and the cut comes last so that it drops
  // the furthest matches.
  return all
    .map((person) => ({ person, rank: rank(person) }))
    .filter((found) => found.rank < 2)
    .sort((a, b) => a.rank - b.rank || a.person.username.localeCompare(b.person.username))
    .slice(0, MAX_FOUND)
    .map(({ person }) => person);
}

type ByName = { Params: { username: string } };

export const area: Area = {
  demo({ data }) {
    // Everybody has to be in the table before the first follow, because `idOf` throws for a name
    // that is not there yet.
    for (const person of DEMO_PEOPLE) data.table(people).insert(demoPerson(person));
    const idOf = (username: string) => personNamed(data, username).id;
    for (const { username, follows: followed, asked = [] } of DEMO_PEOPLE) {
      for (const name of [...followed, ...asked]) {
        const accepted = followed.includes(name);
        data.table(follows).insert({ followerId: idOf(username), followedId: idOf(name), accepted });
      }
    }
  },

  routes(app, { data }) {
    const config = { signIn: 'optional' } as const;

    app.get('/api/users/search/', { config }, (request) => {
      const { q } = readSearch(request.query);
      return publicRecords(data, searchPeople(data.table(people).all(), q), request.visitor);
    });

    app.get<ByName>('/api/users/:username/', { config }, (request) =>
      publicRecord(data, personNamed(data, request.params.username), request.visitor),
    );

    /** Those on one side of somebody's follows, the latest first. */
    const listOf = (request: FastifyRequest<ByName>, own: keyof Follow, other: 'followerId' | 'followedId') => {
      const { id } = profileFor(data, request.visitor, request.params.username);
      const listed = data.table(follows).filter((follow) => follow.accepted && follow[own] === id);
      const { results, ...rest } = page(request, listed.reverse(), (follow) => follow[other]);
      // People who are no longer in the table are left out, so a page can be shorter than was
      // asked for.
      const shown = results.flatMap((personId) => data.table(people).get(personId) ?? []);
      return { ...rest, results: publicRecords(data, shown, request.visitor) };
    };
    app.get<ByName>('/api/users/:username/followers/', { config }, (request) =>
      listOf(request, 'followedId', 'followerId'),
    );
    app.get<ByName>('/api/users/:username/following/', { config }, (request) =>
      listOf(request, 'followerId', 'followedId'),
    );
  },
};
