/*
 * Registers the routes for a workout as a whole: listing, creating, reading, renaming, deleting
 * and saying whom it mentions. Reading and deleting look it up with `workoutFor`, which also lets
 * in those who are mentioned, while renaming and mentioning need `ownWorkout`. Lists, new workouts
 * and mentions are answered with a row that has no exercises; reading and renaming give the full
 * detail.
 */
import type { Area } from '../../area';
import { now } from '../../clock';
import { seedWorkouts } from './demo';
import { distinct, listOf, record, text, title } from '../../input';
import { page } from '../../paging';
import { findPerson } from '../people/records';
import { Refusal } from '../../refusal';
import { addWorkout, ownWorkout, setItems, workoutFor, workoutRow, workouts, workoutsOf } from './records';
import { workoutDetail } from './detail';
import { notifyOnce } from '../notifications/records';

const readTitle = record({ title });
const readMentions = record({ usernames: distinct(listOf(text())) });

type ById = { Params: { id: string } };

export const area: Area = {
  after: ['exercises'],
  demo: ({ data }) => seedWorkouts(data),

  routes(app, { data }) {
    const all = data.table(workouts);

    app.get('/api/workouts/', (request) => {
      const { viewer } = request;
      return page(request, workoutsOf(data, viewer), (workout) => workoutRow(data, viewer, workout));
    });

    app.post('/api/workouts/', ({ body, viewer }, reply) => {
      // The owner is the viewer, whatever the body says, and `addWorkout` takes the time of
      // creation as the first `updatedAt`.
      const workout = addWorkout(data, { ...readTitle(body), ownerId: viewer.id, createdAt: now() });
      reply.code(201);
      return workoutRow(data, viewer, workout);
    });

    app.get<ById>('/api/workouts/:id/', ({ params, viewer }) =>
      workoutDetail(data, viewer, workoutFor(data, viewer, params.id)),
    );

    app.patch<ById>('/api/workouts/:id/', ({ body, params, viewer }) => {
      const { id } = ownWorkout(data, viewer, params.id);
      return workoutDetail(data, viewer, all.update(id, readTitle(body)));
    });

    app.delete<ById>('/api/workouts/:id/', ({ params, viewer }, reply) => {
      const { id, ownerId, mentionedIds } = workoutFor(data, viewer, params.id);
      if (ownerId === viewer.id) {
        // Items are rows of another table and don't go with the workout by themselves, so they are
        // removed first.
        setItems(data, id, []);
        all.remove(id);
      } else {
        // Somebody else's only leaves the viewer's list.
        all.update(id, { mentionedIds: mentionedIds.filter((personId) => personId !== viewer.id) });
      }
      reply.code(204).send();
    });

    app.put<ById>('/api/workouts/:id/mentions/', {
      handler({ body, params, viewer }) {
        const workout = ownWorkout(data, viewer, params.id);
        // All names are looked up before anything is written: one unknown name means no
        // notification and no change. The viewer's own name is dropped without an error.
        const mentionedIds = readMentions(body)
          .usernames.map((username) => {
            const person = findPerson(data, username);
            if (!person) throw new Refusal(400, `There is no account named "${username}".`);
            return person.id;
          })
          .filter((personId) => personId !== viewer.id);
        for (const personId of mentionedIds) {
          // Compares with the list as it was, so the update has to wait until after this loop.
          // Going from Coach to Ben and Coach tells only Ben.
          if (workout.mentionedIds.includes(personId)) continue;
          notifyOnce(data, {
            personId,
            type: 'workout_mention',
            actorId: viewer.id,
            targetType: 'workout',
            targetId: workout.id,
            title: `${viewer.username} mentioned you in "${workout.title}"`,
            data: { username: viewer.username },
          });
        }
        // The new list takes the place of the old one, so an empty one removes every mention.
        return workoutRow(data, viewer, all.update(workout.id, { mentionedIds }));
      },
      // Only here the app looks for the reason in `error`.
      errorHandler(error, _, reply) {
        // Other errors are thrown on to the general handling. A refusal keeps its own status, such
        // as 403 for somebody who isn't the owner.
        if (!(error instanceof Refusal)) throw error;
        reply.code(error.statusCode).send({ error: error.message });
      },
    });
  },
};
