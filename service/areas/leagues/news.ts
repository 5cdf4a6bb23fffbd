/*
 * Lets somebody know of a new level or a higher league by a notification and, if they share
 * achievements, a post in the feed. Callers store the level or result first, so the same news
 * isn't told again at the next look.
 */
import { now } from '../../clock';
import type { Data } from '../../data';
import { NEW_POST, posts, TEXT_ONLY, type Achievement } from '../feed/posts';
import { notify } from '../notifications/records';
import type { Person } from '../people/records';
import type { Tier } from './board';

function tell(data: Data, person: Person, title: string, achievement: Achievement): void {
  notify(data, { personId: person.id, type: achievement.type, title, data: { route: '/leagues' } });
  // The notification is out by now; this setting holds back the post alone.
  if (!person.shareAchievements) return;
  const createdAt = now();
  const about = { authorId: person.id, achievement, published: TEXT_ONLY };
  data.table(posts).insert({ ...NEW_POST, ...about, createdAt, pictureAt: createdAt });
}

export const tellOfLevel = (data: Data, person: Person, level: number) =>
  tell(data, person, `You reached level ${level}`, { type: 'level_up', level });

export const tellOfPromotion = (data: Data, person: Person, tier: Tier) =>
  tell(data, person, `You moved up to the ${tier[0]!.toUpperCase()}${tier.slice(1)} League`, {
    type: 'promotion',
    tier,
  });
