/*
 * Fills the demo accounts' notifications. `seedNotifications` replays the seeded kudos, comments
 * and comment likes through the feed's own functions, adds the fixed list from `otherNews`, then
 * tells of ana's run, and marks the older ones as read at the very end. What is replayed gets its
 * date afterwards, in `tellAt`, while the fixed list brings its own. The people, exercises,
 * conversations and workouts that it names have to be seeded before, as they are looked up without
 * a fallback.
 */
import { daysAgo, newestFirst, now } from '../../clock';
import type { Data } from '../../data';
import { exercises } from '../exercises/records';
import { targetFor } from '../feed/commentTargets';
import { comments } from '../feed/comments';
import { likesOn } from '../feed/likes';
import { tellOfComment, tellOfCommentLike, tellOfKudos } from '../feed/news';
import { posts } from '../feed/posts';
import { conversations } from '../messages/records';
import { people, personNamed, type Person } from '../people/records';
import { runsOf } from '../running/records';
import { tellOfRun } from '../running/saving';
import { workouts } from '../workouts/records';
import { notifications, notify, type News } from './records';

const MINUTE_MS = 60_000;
/** How many of the latest ones are still to be read. */
const UNREAD: Record<string, number> = { ana: 6, ben: 4, coach: 2 };

/** Lets `tell` notify people as if it were that time. Those whom nobody signs in as don't read it. */
function tellAt(data: Data, time: string, minutesLater: number, tell: () => void): void {
  const table = data.table(notifications);
  // The number of rows before `tell` is where its own rows begin. That holds only while `tell`
  // appends: if it replaced a row, as `notifyAnew` can, 10 rows would stay 10 and `slice(10)`
  // would miss the new one.
  const known = table.all().length;
  tell();
  const moment = new Date(Date.parse(time) + minutesLater * MINUTE_MS).toISOString();
  // Something posted a few minutes ago would otherwise be liked in the future. ISO times in the
  // same form can be compared as text.
  const createdAt = moment < now() ? moment : now();
  for (const { id, personId } of table.all().slice(known)) {
    // `slice` made a list of its own, so removing rows here doesn't make the loop skip any.
    if (data.table(people).get(personId)?.isDemoAccount) table.update(id, { createdAt, updatedAt: createdAt });
    else table.remove(id);
  }
}

/** Of what the demo community said on the feed. */
function tellOfFeed(data: Data): void {
  // `index` counts the likers of one post or comment from 0; the callers use it to spread the
  // likes over time.
  const eachLiker = (kind: 'post' | 'comment', id: string, tell: (by: Person, index: number) => void) => {
    for (const [index, { personId }] of likesOn(data, kind, id).entries())
      tell(data.table(people).get(personId)!, index);
  };
  // Posts whose `published` is null bring no kudos.
  for (const post of data.table(posts).filter(({ published }) => published !== null)) {
    eachLiker('post', post.id, (by, index) => {
      // The first like comes 9 minutes after the post, the second after 32, the third after 55.
      tellAt(data, post.createdAt, 9 + 23 * index, () => tellOfKudos(data, by, post));
    });
  }
  for (const comment of data.table(comments).all()) {
    const author = data.table(people).get(comment.authorId)!;
    // People hear of a comment at the moment it was written, so its likes, from 4 minutes later
    // on, come after it.
    tellAt(data, comment.createdAt, 0, () => tellOfComment(data, author, comment, targetFor(data, author, comment)));
    eachLiker('comment', comment.id, (by, index) => {
      tellAt(data, comment.createdAt, 4 + 11 * index, () => tellOfCommentLike(data, by, comment));
    });
  }
}

/**
 * The receiver is missing here because `otherNews` names people by username; `seedNotifications`
 * puts in the id.
 */
type Told = Omit<News, 'personId'>;

/** Everything else that Kavel tells people of: who hears of it, who caused it, when, and what. */
function otherNews(data: Data): [person: string, actor: string | null, createdAt: string, Told][] {
  const idOf = (username: string) => personNamed(data, username).id;
  const follow = (username: string, isRequest = false): Told => ({
    type: isRequest ? 'follow_request' : 'follow',
    title: `${username} ${isRequest ? 'wants to follow you' : 'started following you'}`,
    data: { route: `/users/${username}` },
  });
  const level = (reached: number): Told => ({
    type: 'level_up',
    title: `You reached level ${reached}`,
    data: { route: '/leagues' },
  });
  // Without this exercise, reading `pushUp.id` below would throw and the seeding would stop. The
  // same goes for `talk` and `shared`.
  const pushUp = data.table(exercises).find(({ name, ownerId }) => name === 'Push-up' && ownerId === idOf('ana'))!;
  const talk = data.table(conversations).find(({ memberIds }) => memberIds.includes(idOf('ana')))!;
  const shared = data.table(workouts).find(({ mentionedIds }) => mentionedIds.includes(idOf('ana')))!;
  const accepted: Told = { type: 'coach_accepted', targetType: 'coach_link', title: 'coach is your coach now' };

  // The order of these rows doesn't decide which are unread, since they are sorted by time before
  // that.
  return [
    ['ana', 'kofi', daysAgo(9, '19:42'), follow('kofi')],
    ['ana', 'coach', daysAgo(30, '10:15'), accepted],
    ['ana', null, daysAgo(4, '21:05'), level(14)],
    [
      'ana',
      'coach',
      shared.createdAt,
      {
        type: 'workout_mention',
        targetType: 'workout',
        targetId: shared.id,
        title: `coach mentioned you in "${shared.title}"`,
        data: { username: 'coach' },
      },
    ],
    ['ana', 'ines', daysAgo(2, '08:17'), follow('ines')],
    [
      'ana',
      'mia',
      daysAgo(2, '12:40'),
      {
        type: 'exercise_like',
        targetType: 'exercise',
        targetId: pushUp.id,
        title: 'mia liked your exercise',
        body: pushUp.name,
      },
    ],
    [
      'ana',
      null,
      daysAgo(2, '19:00'),
      {
        type: 'feed_news',
        title: 'Your friends have been busy',
        body: 'See what they did this week.',
        data: { route: '/(tabs)/feed' },
      },
    ],
    ['ana', 'yuki', daysAgo(1, '18:31'), follow('yuki')],
    [
      'ana',
      'ben',
      daysAgo(1, '20:12'),
      { type: 'message', targetType: 'conversation', targetId: talk.id, title: 'ben sent you a message' },
    ],
    ['ana', 'jonas', daysAgo(1, '20:54'), follow('jonas')],
    ['ben', 'coach', daysAgo(36, '18:20'), accepted],
    ['ben', 'noah', daysAgo(6, '12:20'), follow('noah')],
    ['ben', null, daysAgo(19, '19:30'), level(6)],
    ['ben', 'jonas', daysAgo(2, '17:09'), follow('jonas', true)],
    ['ben', 'yuki', daysAgo(1, '22:40'), follow('yuki', true)],
    ['coach', null, daysAgo(31, '07:10'), level(31)],
    ['coach', 'emil', daysAgo(5, '07:33'), follow('emil')],
    ['coach', 'tomas', daysAgo(1, '09:12'), follow('tomas')],
    [
      'coach',
      'kofi',
      daysAgo(1, '19:05'),
      { type: 'coach_request', targetType: 'coach_link', title: 'kofi would like to train with you' },
    ],
  ];
}

export function seedNotifications(data: Data): void {
  tellOfFeed(data);
  for (const [username, actor, createdAt, news] of otherNews(data)) {
    const actorId = actor === null ? null : personNamed(data, actor).id;
    // The date goes straight into `notify`, so `tellAt` isn't needed. Nor are rows of other people
    // removed here: whoever the list names keeps them.
    notify(data, { ...news, personId: personNamed(data, username).id, actorId, createdAt });
  }
  const [latestRun] = runsOf(data, personNamed(data, 'ana').id);
  // The run's duration is turned from seconds into minutes: after 1800 s, they are told 30 minutes
  // after `createdAt`.
  if (latestRun) tellAt(data, latestRun.createdAt, latestRun.durationS / 60, () => tellOfRun(data, latestRun));

  const table = data.table(notifications);
  for (const [username, unread] of Object.entries(UNREAD)) {
    const { id: personId } = personNamed(data, username);
    // This has to come after all the telling, or later rows would raise the number of unread ones.
    // With 6 for ana, her newest six stay unread, and from the seventh on each counts as read at
    // the moment it came. Somebody with fewer than their number keeps them all unread.
    const own = newestFirst(table.filter((one) => one.personId === personId));
    for (const { createdAt, id } of own.slice(unread)) table.update(id, { readAt: createdAt });
  }
}
