import { commentsOn, removeCommentsOn } from '../feed/comments';
import type { Data } from '../../data';
import { deleteFilm, filmAddress, type FilmFile } from '../../media/film';
import { noFilm, type Filmed } from '../../media/videoWork';
import { canSeeContent, people, type Person } from '../people/records';
import { Refusal } from '../../refusal';
import { defineTable } from '../../table';

export interface Exercise extends Filmed {
  ownerId: number;
  name: string;
  /** Also carries what the owner wrote about it. */
  muscleGroup: string;
  createdAt: string;
  /** Deleted by its owner. It only stays for the workouts that it was in. */
  removed: boolean;
}

interface ExerciseLike {
  id: string;
  exerciseId: string;
  personId: number;
}

export const exercises = defineTable<Exercise>('exercises', String);
export const exerciseLikes = defineTable<ExerciseLike>('exerciseLikes', String);

export const likesOf = (data: Data, exerciseId: string) =>
  data.table(exerciseLikes).filter((like) => like.exerciseId === exerciseId);

export type NewExercise = Pick<Exercise, 'ownerId' | 'name' | 'muscleGroup' | 'createdAt'> & Partial<Exercise>;

export function addExercise(data: Data, exercise: NewExercise): Exercise {
  return data.table(exercises).insert({
    ...noFilm,
    removed: false,
    ...exercise,
  });
}

/**
 * Says whose workouts an exercise is in: the owner's id once for each workout. An area whose records contain exercises
 * adds its own function here when it loads. Exercises in use are not deleted without asking, stay visible to those who
 * use them, and leave a record behind that is `removed`.
 */
export const exerciseUses: ((data: Data, exerciseId: string) => number[])[] = [];

export const usersOfExercise = (data: Data, id: string) => exerciseUses.flatMap((findUsers) => findUsers(data, id));

/** The exercise of that id, when the visitor may see it. */
export function exerciseFor(data: Data, visitor: Person | null, id: string): Exercise {
  const exercise = data.table(exercises).get(id);
  if (!exercise || exercise.removed) throw new Refusal(404, 'This exercise does not exist.');
  if (!canSeeExercise(data, visitor, exercise)) throw new Refusal(403, 'This account is private.');
  return exercise;
}

export function ownExercise(data: Data, viewer: Person, id: string): Exercise {
  const exercise = exerciseFor(data, viewer, id);
  if (exercise.ownerId !== viewer.id) throw new Refusal(403, 'Only its owner can change this exercise.');
  return exercise;
}

export function canSeeExercise(data: Data, visitor: Person | null, exercise: Exercise): boolean {
  const owner = data.table(people).get(exercise.ownerId);
  if (owner && canSeeContent(data, visitor, owner)) return true;
  return visitor !== null && usersOfExercise(data, exercise.id).includes(visitor.id);
}

export const ownExercises = (data: Data, viewer: Person) =>
  data.table(exercises).filter((exercise) => exercise.ownerId === viewer.id && !exercise.removed);

/** Everybody's that have a video, as far as the visitor may see what their owners do. */
export function publicExercises(data: Data, visitor: Person | null): Exercise[] {
  return data.table(exercises).filter((exercise) => {
    const owner = data.table(people).get(exercise.ownerId);
    return exercise.film !== null && owner !== undefined && canSeeContent(data, visitor, owner);
  });
}

/** An exercise as the app reads it. */
export function exerciseRecord(data: Data, viewer: Person | null, exercise: Exercise) {
  const { film, upload, ownerId, ...rest } = exercise;
  const shown = film ?? upload;
  const address = (file: FilmFile) => (shown?.files.includes(file) ? `${filmAddress(shown)}${file}` : null);
  const isStreamed = film?.files.includes('master.m3u8') ?? false;
  const likes = likesOf(data, exercise.id);
  return {
    ...rest,
    thumbnailUrl: address('thumb.jpg'),
    thumbnailMediumUrl: address('thumb-medium.jpg'),
    thumbnailSmallUrl: address('thumb-small.jpg'),
    previewGifUrl: address('preview.gif'),
    videoUrl: address('video.mp4'),
    hlsUrl: isStreamed ? `/api/exercises/${exercise.id}/hls/${film?.id}/master.m3u8` : null,
    hlsReady: isStreamed,
    hlsVersion: isStreamed ? film?.id : null,
    likedByMe: likes.some((like) => like.personId === viewer?.id),
    likeCount: likes.length,
    commentCount: commentsOn(data, 'exercise', exercise.id).length,
    ownerUsername: data.table(people).get(ownerId)?.username ?? null,
    isOwner: ownerId === viewer?.id,
  };
}

/** What refers to the exercise and its files go with it. A record stays only while workouts need it. */
export async function deleteExercise(data: Data, uploadDir: string, exercise: Exercise): Promise<void> {
  const { id, film, upload } = exercise;
  if (usersOfExercise(data, id).length === 0) data.table(exercises).remove(id);
  else data.table(exercises).update(id, { removed: true, muscleGroup: '', film: null, upload: null });
  for (const like of likesOf(data, id)) data.table(exerciseLikes).remove(like.id);
  removeCommentsOn(data, 'exercise', id);
  await deleteFilm(uploadDir, film);
  await deleteFilm(uploadDir, upload);
}
