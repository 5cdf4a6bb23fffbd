/*
 * Lets people read and change which categories of pushes they get. Each category in
 * `PUSH_DEFAULTS` can be changed, and only to a flag.
 */
import { PUSH_DEFAULTS, type PushCategory } from '../../../src/core/contract/notifications';
import type { Area } from '../../area';
import { changes, flag, inCamelCase } from '../../input';
import { changePreferences, preferencesOf } from './preferences';

const names = Object.keys(PUSH_DEFAULTS) as PushCategory[];
const readChanges = changes(Object.fromEntries(names.map((name) => [name, flag])) as Record<PushCategory, typeof flag>);

export const area: Area = {
  routes(app, { data }) {
    app.get('/api/push/preferences/', ({ viewer }) => preferencesOf(data, viewer.id));

    app.patch('/api/push/preferences/', ({ viewer, body }) => {
      // Names are converted before they are checked, so `new_posts` arrives as `newPosts`.
      changePreferences(data, viewer.id, readChanges(inCamelCase(body)));
      return preferencesOf(data, viewer.id);
    });
  },
};
