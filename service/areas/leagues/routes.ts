/*
 * Serves the boards of the leagues, the viewer's level and the acknowledgement of a week's result.
 * Each board first caps the day the client names at the service's own, then ranks people over the
 * week of that day. Reading one's own league or the runners' board can also write: `standingOn`
 * settles the last week and may take a seat, so it has to run before `leagueOf`. People are ranked
 * before a long board is cut, so the viewer keeps their true rank.
 */
import type { FastifyRequest } from 'fastify';

import type { Area } from '../../area';
import { addDays, dayOf, mondayOf, now, ownDay, secondsUntil } from '../../clock';
import type { Data } from '../../data';
import { addressAt } from '../../paging';
import { follows, people, type Person } from '../people/records';
import { dayAsked, dayIn } from '../running/clientDate';
import { distanceOf, rankByXp, zoneOf, type Place } from './board';
import { seedLeagues } from './demo';
import { levelOf } from './levels';
import { leagueOf, markResultsSeen, newsOfLastWeek, standingOn } from './seats';
import { trainingsOf } from './trainings';
import { xpOfDay } from './xp';

/** A board that follows thousands of people shows its best, and the viewer wherever they are. */
const MOST_SHOWN = 100;

/** A week is over for somebody once their own day says so, and the service's too: a wrong clock ends none. */
const dayInLeagues = (today: string) => (today < ownDay() ? today : ownDay());

function secondsLeftInWeek(today: string): number {
  // The later of the two midnights counts, in step with `dayInLeagues`: for somebody eight hours
  // behind the service, the week lasts eight hours longer than the service's own.
  const monday = addDays(mondayOf(today), 7);
  return Math.max(secondsUntil(monday), secondsUntil(monday, { ofService: true }));
}

function followedBy(data: Data, viewer: Person): Person[] {
  const followed = data.table(follows).filter(({ accepted, followerId }) => accepted && followerId === viewer.id);
  // A follow whose person no longer exists is dropped here.
  return followed.flatMap(({ followedId }) => data.table(people).get(followedId) ?? []);
}

const personOn = (request: FastifyRequest, { avatarUrl, id, level, username }: Person) => ({
  username,
  avatarUrl: avatarUrl ? addressAt(request, avatarUrl).href : '',
  level,
  isMe: id === request.viewer.id,
});

export const area: Area = {
  after: ['people', 'running', 'workouts'],
  // Runs after the areas named above, since seeding looks people up by name and draws results from
  // what they trained.
  demo: ({ data }) => seedLeagues(data, dayOf(now())),

  routes(app, { data }) {
    app.get('/api/leagues/me/', (request) => {
      const { query, viewer } = request;
      // Kept beside the capped `today`: the day's entries are looked up under the date the client
      // asked for, even if the service hasn't reached it.
      const day = dayAsked(query);
      const today = dayInLeagues(day);
      const { last, seat, tier } = standingOn(data, viewer, today);
      const league = seat ? leagueOf(data, seat, today) : [];
      const standings = league.map(({ person, rank, xp }) => ({
        ...personOn(request, person),
        rank,
        zone: zoneOf(tier, { rank, xp }, league.length),
        xp,
      }));
      const own = standings.find(({ isMe }) => isMe);
      return {
        tier,
        week: { secondsRemaining: secondsLeftInWeek(today) },
        level: levelOf(data, viewer),
        today: xpOfDay(trainingsOf(data, [viewer], day, day).get(viewer.id)!),
        me: own ? { rank: own.rank, zone: own.zone, xp: own.xp } : null,
        standings,
        ceremony: newsOfLastWeek(last, today),
      };
    });

    app.get('/api/leagues/friends/', (request) => {
      const { query, viewer } = request;
      const today = dayInLeagues(dayAsked(query));
      const friends = followedBy(data, viewer);
      // Whoever follows nobody gets an empty board, not one with themselves alone.
      const ranked = friends.length > 0 ? rankByXp(data, [viewer, ...friends], mondayOf(today), today) : [];
      const standings = ranked
        .filter(({ person, rank }) => rank <= MOST_SHOWN || person.id === viewer.id)
        .map(({ person, rank, xp }) => ({ ...personOn(request, person), rank, zone: 'safe', xp }));
      return { standings };
    });

    app.get('/api/leagues/runners/', (request) => {
      const { query, viewer } = request;
      const today = dayInLeagues(dayAsked(query));
      const { seat } = standingOn(data, viewer, today);
      const league = seat ? leagueOf(data, seat, today) : [];
      const seated = new Set(league.map(({ person }) => person.id));
      // Somebody followed who also sits in the viewer's league would otherwise appear twice. The
      // viewer is added here only when they have no seat.
      const others = [viewer, ...followedBy(data, viewer)].filter(({ id }) => !seated.has(id));
      const standings = [...league, ...rankByXp(data, others, mondayOf(today), today)]
        .map(({ person, trainings }: Place) => ({ person, ...distanceOf(trainings) }))
        .filter(({ km }) => km > 0)
        .sort((a, b) => b.km - a.km)
        .map(({ person, ...distance }, index) => ({ ...personOn(request, person), rank: index + 1, ...distance }))
        .filter(({ isMe, rank }) => rank <= MOST_SHOWN || isMe);
      return { standings };
    });

    app.get('/api/leagues/level/', ({ viewer }) => levelOf(data, viewer));

    app.post('/api/leagues/ceremony/ack/', ({ body, viewer }, reply) => {
      // The cap matters here too: a client date in a later week can't mark the running week's seat
      // as seen before it has ended.
      markResultsSeen(data, viewer, dayInLeagues(dayIn(body)));
      reply.code(204).send();
    });
  },
};
