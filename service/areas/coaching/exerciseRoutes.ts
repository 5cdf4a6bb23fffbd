/*
 * Answers a coach's exercise search with one list: the viewer's own exercises and, unless the
 * scope is 'mine', the public ones of others. The text is looked for in name and muscle group,
 * regardless of case, and the hits come back sorted by name.
 */
import type { Area } from '../../area';
import { exerciseRecord, ownExercises, publicExercises } from '../exercises/records';
import { oneOf, optional, record, text } from '../../input';
import { addressAt } from '../../paging';

const readSearch = record({ q: optional(text(), ''), scope: optional(oneOf('all', 'mine'), 'all') });

/** Where coaches find what they put into plans and sessions. */
export const area: Area = {
  routes(app, { data }) {
    app.get('/api/coaching/exercises/search/', (request) => {
      const { query, viewer } = request;
      const { q, scope } = readSearch(query);
      // Every string includes the empty one, so a search without q gives back all that is in
      // scope.
      const wanted = q.trim().toLowerCase();
      const own = ownExercises(data, viewer);
      // An own exercise that is public as well would otherwise be listed twice.
      const others = scope === 'mine' ? [] : publicExercises(data, viewer).filter((one) => one.ownerId !== viewer.id);
      return [...own, ...others]
        .filter((one) => `${one.name}\n${one.muscleGroup}`.toLowerCase().includes(wanted))
        .sort((a, b) => a.name.localeCompare(b.name))
        .map((one) => {
          const { thumbnailUrl } = exerciseRecord(data, viewer, one);
          return {
            id: Number(one.id),
            name: one.name,
            muscleGroup: one.muscleGroup,
            thumbnailUrl: thumbnailUrl && addressAt(request, thumbnailUrl).href,
            isOwn: one.ownerId === viewer.id,
            // All exercises here belong to people.
            isDefault: false,
          };
        });
    });
  },
};
