/*
 * Serves the workouts on a person's profile to visitors, signed in or not, and lets somebody who
 * is signed in copy one. The list asks profileFor first and then drops the workouts that the
 * visitor may not see. Detail and copy both go through sharedWorkout, which searches only that
 * person's workouts.
 */
import type { FastifyRequest } from 'fastify';

import type { Area } from '../../area';
import { now } from '../../clock';
import { page } from '../../paging';
import { personNamed, profileFor } from '../people/records';
import { Refusal } from '../../refusal';
import { addWorkout, canSeeWorkout, itemsOf, workoutRow, workoutsOf } from './records';
import { workoutDetail } from './detail';

type ByName = { Params: { username: string } };
type ByWorkout = { Params: { username: string; id: string } };

/** The workouts on somebody's profile: their own, and those that mention them. */
export const area: Area = {
  routes(app, { data }) {
    const config = { signIn: 'optional' } as const;

    const sharedWorkout = ({ params, visitor }: FastifyRequest<ByWorkout>) => {
      const workout = workoutsOf(data, personNamed(data, params.username)).find((one) => one.id === params.id);
      // canSeeWorkout alone decides whether it is shown; profileFor runs only after a failure, so
      // that its refusal of a closed profile comes before the 404.
      if (workout && canSeeWorkout(data, visitor, workout)) return workout;
      // A private account doesn't even say which workouts there are.
      profileFor(data, visitor, params.username);
      throw new Refusal(404, 'This workout does not exist.');
    };

    app.get<ByName>('/api/users/:username/workouts/', { config }, (request) => {
      const { params, visitor } = request;
      const shown = workoutsOf(data, profileFor(data, visitor, params.username));
      const visible = shown.filter((workout) => canSeeWorkout(data, visitor, workout));
      return page(request, visible, (workout) => workoutRow(data, visitor, workout));
    });

    app.get<ByWorkout>('/api/users/:username/workouts/:id/', { config }, (request) =>
      workoutDetail(data, request.visitor, sharedWorkout(request)),
    );

    app.post<ByWorkout>('/api/users/:username/workouts/:id/copy/', (request, reply) => {
      const { id, title } = sharedWorkout(request);
      // Leaves the ids behind, so that the copy gets items of its own. Of the workout itself only
      // the title passes over, not its mentions.
      const items = itemsOf(data, id).map(({ id: _, ...item }) => item);
      const copy = addWorkout(data, { title, ownerId: request.viewer.id, createdAt: now() }, items);
      reply.code(201);
      return workoutRow(data, request.viewer, copy);
    });
  },
};
