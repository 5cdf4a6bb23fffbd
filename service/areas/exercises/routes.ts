/*
 * Serves exercises over HTTP and plants the demo ones. Each handler checks its input with the
 * readers at the top, finds the exercise through the helpers of `./records`, which are told who is
 * asking, and answers with `exerciseRecord` made for that same person. Reading one exercise, a
 * person's list and the suggestions also work without signing in, so these use `visitor`, which
 * may be null; the other routes use `viewer`. Deleting and its preview share one count of uses,
 * and both like routes share one setter.
 */
import type { Area } from '../../area';
import { daysAgo, newestFirst, now } from '../../clock';
import { comments, NEW_COMMENT } from '../feed/comments';
import { DEMO_EXERCISES } from './demo';
import {
  addExercise,
  deleteExercise,
  exerciseFor,
  exerciseLikes,
  exerciseRecord,
  exercises,
  likesOf,
  ownExercise,
  ownExercises,
  publicExercises,
  usersOfExercise,
  type Exercise,
} from './records';
import { FILM_FILES } from '../../media/film';
import { changes, number, oneOf, optional, record, text, title } from '../../input';
import { page } from '../../paging';
import { notifyOnce } from '../notifications/records';
import { personNamed, profileFor, type Person } from '../people/records';
import { Refusal } from '../../refusal';

/**
 * Upload sessions read their name and muscle group with this too, so both ways to make an exercise
 * accept the same input.
 */
export const readExercise = record({ name: title, muscleGroup: optional(text({ max: 2000 }), '') });
/**
 * Unlike above, muscleGroup has no default: filling in '' for a field that was left out would wipe
 * the stored text.
 */
const readChanges = changes({ name: title, muscleGroup: text({ max: 2000 }) });
const readList = record({ mine: optional(text(), ''), public: optional(text(), '') });
const readSearch = record({
  q: optional(text(), ''),
  limit: optional(number({ min: 1, max: 100, whole: true }), 24),
});
const readDeletion = record({ delete_everywhere: optional(oneOf('true', 'false'), 'false') });

/**
 * '  Hip   Thrust ' becomes 'hip thrust', so neither case nor spacing decides a match.
 */
const simplified = (words: string) => words.trim().replace(/\s+/g, ' ').toLowerCase();

/** The exact name first, then names that begin with the words, names that contain them, and descriptions. */
function searchExercises(listed: Exercise[], words: string): Exercise[] {
  const wanted = simplified(words);
  // Without this, empty words would match everything, because every name starts with ''.
  if (wanted.length < 2) return [];
  // Lower is better, and 4 means no match. For 'press', the name 'Press' gets 0, 'Press Up' 1,
  // 'Bench Press' 2, and an exercise with the word in its muscle group alone 3.
  const rank = ({ name, muscleGroup }: Exercise) => {
    const known = simplified(name);
    if (known === wanted) return 0;
    if (known.startsWith(wanted)) return 1;
    if (known.includes(wanted)) return 2;
    return simplified(muscleGroup).includes(wanted) ? 3 : 4;
  };
  // `filter` makes a new array, so sorting leaves the caller's list alone. The sort is stable:
  // equal ranks keep the order they came in, which puts a visitor's own exercises first.
  return listed.filter((one) => rank(one) < 4).sort((a, b) => rank(a) - rank(b));
}

type ById = { Params: { id: string } };

export const area: Area = {
  after: ['people'],
  // Owners, likers and authors of comments are looked up by username, so the people must be there
  // already; hence `after`.
  demo({ data }) {
    const idOf = (username: string) => personNamed(data, username).id;
    for (const { owner, name, muscleGroup, film, age, likedBy, comments: said = [] } of DEMO_EXERCISES) {
      // The list of files is copied for each film, so that no two records share one array with the
      // constant.
      const { id } = addExercise(data, {
        ownerId: idOf(owner),
        name,
        muscleGroup,
        createdAt: daysAgo(age, '18:10'),
        film: film ? { id: film, isDemo: true, files: [...FILM_FILES] } : null,
      });
      for (const username of likedBy) data.table(exerciseLikes).insert({ exerciseId: id, personId: idOf(username) });
      for (const [author, days, body] of said) {
        const target = { targetType: 'exercise', targetId: id } as const;
        // NEW_COMMENT is spread first, so that the fields after it win over its defaults.
        data
          .table(comments)
          .insert({ ...NEW_COMMENT, ...target, authorId: idOf(author), body, createdAt: daysAgo(days, '20:35') });
      }
    }
  },

  routes(app, { data, uploadDir }) {
    const all = data.table(exercises);
    const likes = data.table(exerciseLikes);
    // An exercise that is both the visitor's own and public would come twice. The Set drops the
    // second by identity, which needs both helpers to hand out the same object for it.
    const ownAndPublic = (visitor: Person | null) => [
      ...new Set([...(visitor ? ownExercises(data, visitor) : []), ...publicExercises(data, visitor)]),
    ];

    app.get('/api/exercises/', (request) => {
      const { query, viewer } = request;
      const wanted = readList(query);
      // `mine` wins when both are 'true', and any value but 'true' counts as not asked for.
      const listed =
        wanted.mine === 'true'
          ? ownExercises(data, viewer)
          : wanted.public === 'true'
            ? publicExercises(data, viewer)
            : ownAndPublic(viewer);
      return page(request, newestFirst(listed), (one) => exerciseRecord(data, viewer, one));
    });

    const config = { signIn: 'optional' } as const;
    app.get<{ Params: { username: string } }>('/api/users/:username/exercises/', { config }, (request) => {
      const { params, visitor } = request;
      const { id } = profileFor(data, visitor, params.username);
      // Narrows the public list instead of reading the owner's, so owners who look at their own
      // page also get just what `publicExercises` gives them.
      const listed = publicExercises(data, visitor).filter((exercise) => exercise.ownerId === id);
      return page(request, newestFirst(listed), (one) => exerciseRecord(data, visitor, one));
    });

    // Fastify prefers a fixed path to one with a parameter, so 'suggest' does not end up as an
    // `:id`.
    app.get('/api/exercises/suggest/', { config }, ({ query, visitor }) => {
      const { q, limit } = readSearch(query);
      const found = searchExercises(ownAndPublic(visitor), q);
      // Cutting comes before the records are made, so a broad search builds no more than `limit`
      // of them.
      return found.slice(0, limit).map((one) => {
        const exercise = exerciseRecord(data, visitor, one);
        // The search for people and exercises reads these names only.
        return { ...exercise, preview_gif_url: exercise.previewGifUrl, thumbnail_url: exercise.thumbnailUrl };
      });
    });

    app.post('/api/exercises/', ({ body, viewer }, reply) => {
      // The owner and the time stand after the spread, so they come from the service whatever the
      // body says.
      const exercise = addExercise(data, { ...readExercise(body), ownerId: viewer.id, createdAt: now() });
      reply.code(201);
      return exerciseRecord(data, viewer, exercise);
    });

    app.get<ById>('/api/exercises/:id/', { config }, ({ params, visitor }) =>
      exerciseRecord(data, visitor, exerciseFor(data, visitor, params.id)),
    );

    app.patch<ById>('/api/exercises/:id/', ({ body, params, viewer }) => {
      // Ownership is settled before the body is read, so a stranger's request ends here.
      const { id } = ownExercise(data, viewer, params.id);
      return exerciseRecord(data, viewer, all.update(id, readChanges(body)));
    });

    // Somebody may occur in `users` more than once. With owner 1 and users [1, 1, 4], two
    // references are the owner's own and one is external.
    const findUses = ({ id, ownerId }: Exercise) => {
      const users = usersOfExercise(data, id);
      const own = users.filter((user) => user === ownerId).length;
      return {
        isUsed: users.length > 0,
        counts: { ownWorkoutReferences: own, externalWorkoutReferences: users.length - own },
      };
    };

    app.get<ById>('/api/exercises/:id/deletion-impact/', ({ params, viewer }) => {
      const { isUsed, counts } = findUses(ownExercise(data, viewer, params.id));
      return { hasActiveSnapshots: isUsed, ...counts };
    });

    app.delete<ById>('/api/exercises/:id/', async ({ params, query, viewer }, reply) => {
      const exercise = ownExercise(data, viewer, params.id);
      const { isUsed, counts } = findUses(exercise);
      // An exercise that is not in use goes without further questions. For a used one the refusal
      // carries the same counts as the preview, so that a client can ask again with
      // `delete_everywhere=true`.
      if (isUsed && readDeletion(query).delete_everywhere !== 'true') {
        throw new Refusal(409, 'This exercise is used in workouts.', { code: 'exercise_in_use', ...counts });
      }
      await deleteExercise(data, uploadDir, exercise);
      return reply.code(204).send();
    });

    // Sets a state instead of toggling it, so a repeated request changes nothing: a second like
    // adds no row, and taking back a like that is not there removes none.
    const setLike = (viewer: Person, exerciseId: string, likedByMe: boolean) => {
      const { id, name, ownerId } = exerciseFor(data, viewer, exerciseId);
      const own = likesOf(data, id).find((like) => like.personId === viewer.id);
      if (likedByMe && !own) likes.insert({ exerciseId: id, personId: viewer.id });
      if (!likedByMe && own) likes.remove(own.id);
      // This runs even when the like existed before, so it relies on `notifyOnce` not to tell the
      // owner twice. Liking one's own exercise tells nobody.
      if (likedByMe && ownerId !== viewer.id) {
        notifyOnce(data, {
          personId: ownerId,
          type: 'exercise_like',
          actorId: viewer.id,
          targetType: 'exercise',
          targetId: id,
          title: `${viewer.username} liked your exercise`,
          body: name,
        });
      }
      return { likedByMe, likeCount: likesOf(data, id).length };
    };
    app.post<ById>('/api/exercises/:id/like/', ({ params, viewer }) => setLike(viewer, params.id, true));
    app.delete<ById>('/api/exercises/:id/like/', ({ params, viewer }) => setLike(viewer, params.id, false));
  },
};
