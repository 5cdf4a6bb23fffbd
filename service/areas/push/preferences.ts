import type { Data } from '../../data';
import { defineTable } from '../../table';

const DEFAULTS = {
  comments: true,
  likes: true,
  follows: true,
  coaching: true,
  workoutMentions: true,
  messages: true,
  newPosts: false,
  activityComplete: true,
};
type Preferences = typeof DEFAULTS;
export type PushCategory = keyof Preferences;

/** Only of people who have changed something. */
const pushPreferences = defineTable<Preferences & { id: string; personId: number }>('pushPreferences', String);

const keptOf = (data: Data, personId: number) => data.table(pushPreferences).find((row) => row.personId === personId);

export function preferencesOf(data: Data, wantedId: number): Preferences {
  const { id, personId, ...preferences } = { id: '', personId: wantedId, ...DEFAULTS, ...keptOf(data, wantedId) };
  return preferences;
}

export function changePreferences(data: Data, personId: number, changed: Partial<Preferences>): void {
  const kept = keptOf(data, personId);
  if (kept) data.table(pushPreferences).update(kept.id, changed);
  else data.table(pushPreferences).insert({ ...DEFAULTS, ...changed, personId });
}
