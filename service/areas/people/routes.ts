import type { Area } from '../../area';
import type { Data } from '../../data';
import { DEMO_PEOPLE, demoPerson } from './demo';
import { optional, record, text } from '../../input';
import { canSeeContent, displayName, followCounts, follows, people, personNamed, type Person } from './records';

const MAX_FOUND = 20;
const readSearch = record({ q: optional(text(), '') });

/** A person as others see them. */
export function publicRecord(data: Data, person: Person, visitor: Person | null) {
  const table = data.table(follows);
  const between = (follower: Person, followed: Person) =>
    table.find((follow) => follow.followerId === follower.id && follow.followedId === followed.id);
  const follow = visitor ? between(visitor, person) : undefined;
  const isMe = visitor?.id === person.id;
  const { followersCount, followingCount } = followCounts(data, person);
  return {
    id: person.id,
    username: person.username,
    displayName: displayName(person) || null,
    avatarUrl: person.avatarUrl,
    city: person.city,
    level: person.level,
    followersCount,
    followingCount,
    isMe,
    isPrivate: person.isPrivate,
    isFollowing: follow?.accepted ?? false,
    followState: follow ? (follow.accepted ? 'following' : 'requested') : 'none',
    followsYou: visitor ? (between(person, visitor)?.accepted ?? false) : false,
    viewerCanViewContent: canSeeContent(data, visitor, person),
  };
}

/** People whose name or user name has `words` in it, the closest names first. */
export function searchPeople(all: Person[], words: string): Person[] {
  const wanted = words.trim().replace(/^@/, '').toLowerCase();
  if (!wanted) return [];
  const rank = (person: Person) => {
    if (person.username.startsWith(wanted)) return 0;
    return `${person.username} ${displayName(person)}`.toLowerCase().includes(wanted) ? 1 : 2;
  };
  return all
    .filter((person) => rank(person) < 2)
    .sort((a, b) => rank(a) - rank(b) || a.username.localeCompare(b.username))
    .slice(0, MAX_FOUND);
}

export const area: Area = {
  demo({ data }) {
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
      return searchPeople(data.table(people).all(), q).map((person) => publicRecord(data, person, request.visitor));
    });

    app.get<{ Params: { username: string } }>('/api/users/:username/', { config }, (request) =>
      publicRecord(data, personNamed(data, request.params.username), request.visitor),
    );
  },
};
