import type { Area } from '../../area';
import { changes, flag, inCamelCase } from '../../input';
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

/** Only of people who have changed something. */
const pushPreferences = defineTable<Preferences & { id: string; personId: number }>('pushPreferences', String);

const readChanges = changes({
  comments: flag,
  likes: flag,
  follows: flag,
  coaching: flag,
  workoutMentions: flag,
  messages: flag,
  newPosts: flag,
  activityComplete: flag,
});

export const area: Area = {
  routes(app, { data }) {
    const table = data.table(pushPreferences);
    const keptOf = (personId: number) => table.find((row) => row.personId === personId);
    const answer = (personId: number): Preferences => {
      const { id, personId: _, ...preferences } = { id: '', personId, ...DEFAULTS, ...keptOf(personId) };
      return preferences;
    };

    app.get('/api/push/preferences/', ({ viewer }) => answer(viewer.id));

    app.patch('/api/push/preferences/', ({ viewer, body }) => {
      const changed = readChanges(inCamelCase(body));
      const kept = keptOf(viewer.id);
      if (kept) table.update(kept.id, changed);
      else table.insert({ ...DEFAULTS, ...changed, personId: viewer.id });
      return answer(viewer.id);
    });
  },
};
