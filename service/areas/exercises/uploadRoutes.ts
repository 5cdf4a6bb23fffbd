import { randomUUID } from 'node:crypto';

import type { FastifyRequest } from 'fastify';

import type { Area } from '../../area';
import { now } from '../../clock';
import {
  addExercise,
  deleteExercise,
  exerciseRecord,
  exercises,
  ownExercise,
  usersOfExercise,
  type Exercise,
} from './records';
import { addressAt } from '../../paging';
import { Refusal } from '../../refusal';
import { bearerToken } from '../../signIn';
import { defineTable } from '../../table';
import { deleteHalfUploads } from '../../media/videoForm';
import { VideoWork } from '../../media/videoWork';
import { readExercise } from './routes';

/** An upload that a phone does in the background. It makes one exercise, however often the video is sent. */
interface UploadSession {
  id: string;
  personId: number;
  name: string;
  muscleGroup: string;
  /** Known once the video has arrived. */
  exerciseId: string | null;
  isCanceled: boolean;
}

// Phones remember these ids for longer than the demo data may live, so none may ever come twice.
const uploadSessions = defineTable<UploadSession>('uploadSessions', () => randomUUID());

const UPLOAD_TOKEN = '90 days';

type ById = { Params: { id: string } };

export const area: Area = {
  routes(app, { data, tokens, uploadDir }) {
    const all = data.table(exercises);
    const sessions = data.table(uploadSessions);
    const work = new VideoWork(data, uploadDir, exercises);

    // Not before the port is ours: another service may be at work on the same files.
    app.addHook('onListen', async () => {
      await deleteHalfUploads(uploadDir);
      work.resume();
    });
    app.addHook('onClose', () => work.stop());

    app.post<ById>('/api/exercises/:id/upload-video/', async (request) => {
      const { params, viewer } = request;
      const { id } = ownExercise(data, viewer, params.id);
      await work.receive(request, () => ownExercise(data, viewer, id));
      return exerciseRecord(data, viewer, ownExercise(data, viewer, id));
    });

    app.post('/api/exercise-upload-sessions/', (request, reply) => {
      const wanted = readExercise(request.body);
      const { id } = sessions.insert({ ...wanted, personId: request.viewer.id, exerciseId: null, isCanceled: false });
      const statusUrl = addressAt(request, `/api/exercise-upload-sessions/${id}/`).href;
      reply.code(201);
      return {
        id,
        statusUrl,
        uploadUrl: `${statusUrl}video/`,
        cancelUrl: `${statusUrl}cancel/`,
        uploadToken: tokens.sign({ kind: 'upload', upload: id }, UPLOAD_TOKEN),
      };
    });

    // What follows goes on after its owner has signed out: the upload's own token opens it, and nothing else.
    const config = { signIn: 'ignored' } as const;
    const sessionOf = ({ headers, params }: FastifyRequest<ById>): UploadSession => {
      const session = sessions.get(params.id);
      const claims = tokens.read('upload', bearerToken(headers.authorization));
      if (!session || claims?.upload !== session.id) throw new Refusal(401, 'This upload is not yours, or too old.');
      return session;
    };

    const exerciseOf = ({ exerciseId }: UploadSession): Exercise | undefined => {
      const exercise = all.get(exerciseId ?? '');
      return exercise?.removed ? undefined : exercise;
    };
    /** Canceled, or the exercise that it made is deleted. */
    const isOver = (session: UploadSession) =>
      session.isCanceled || (session.exerciseId !== null && !exerciseOf(session));

    const describe = (session: UploadSession) => {
      const exercise = exerciseOf(session);
      return {
        status: isOver(session) ? 'canceled' : (exercise?.processingStatus ?? 'waiting'),
        exerciseId: exercise?.id ?? null,
        error: exercise?.processingError ?? '',
      };
    };

    /** The exercise that still needs the video, made when it first does; undefined when it has one. */
    const exerciseInNeed = (session: UploadSession): Exercise | undefined => {
      if (isOver(session)) throw new Refusal(410, 'This upload was canceled, or its exercise was deleted.');
      const known = exerciseOf(session);
      if (known) return known.processingStatus === 'failed' ? known : undefined;
      const { personId: ownerId, name, muscleGroup } = session;
      const exercise = addExercise(data, { ownerId, name, muscleGroup, createdAt: now() });
      sessions.update(session.id, { exerciseId: exercise.id });
      return exercise;
    };

    app.get<ById>('/api/exercise-upload-sessions/:id/', { config }, (request) => describe(sessionOf(request)));

    app.post<ById>('/api/exercise-upload-sessions/:id/video/', { config }, async (request) => {
      const session = sessionOf(request);
      await work.receive(request, () => exerciseInNeed(session));
      return { exerciseId: session.exerciseId };
    });

    app.post<ById>('/api/exercise-upload-sessions/:id/cancel/', { config }, async (request) => {
      const session = sessionOf(request);
      const exercise = exerciseOf(session);
      // The video may have arrived just before. An exercise that workouts use already is not taken away any more.
      if (!exercise || usersOfExercise(data, exercise.id).length === 0) {
        sessions.update(session.id, { isCanceled: true });
        if (exercise) await deleteExercise(data, uploadDir, exercise);
      }
      return describe(session);
    });
  },
};
