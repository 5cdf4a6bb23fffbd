import type { Area } from '../../area';
import { changes, flag, inCamelCase } from '../../input';
import { changePreferences, preferencesOf } from './preferences';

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
    app.get('/api/push/preferences/', ({ viewer }) => preferencesOf(data, viewer.id));

    app.patch('/api/push/preferences/', ({ viewer, body }) => {
      changePreferences(data, viewer.id, readChanges(inCamelCase(body)));
      return preferencesOf(data, viewer.id);
    });
  },
};
