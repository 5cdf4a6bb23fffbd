import { ApiRequestError, client } from '@/core/client';
import { extractResults, type PagedResponse } from '@/core/paging';
import { prepareExerciseVideoForUpload, type PreparedExerciseVideo } from '@/exercises/camera/prepareVideo';
import { uploadExerciseVideo } from '@/exercises/camera/uploadVideo';
import { getExerciseProcessingMessage, pollExerciseUntilSettled } from '@/exercises/processing';
import { normalizeExercise } from '@/exercises/records';
import { useExerciseStore } from '@/exercises/store';

import { itemsOfDetail } from '../records';
import { useStore } from '../store';

/** What the server keeps of an exercise beside its video. */
interface Description {
  name: string;
  /** Also carries what the owner wrote about it. */
  muscleGroup: string;
}

export interface ExerciseToSave extends Description {
  videoUri: string;
  /** The exercise joins this workout, if any. */
  workoutId?: string;
  onStatus(text: string): void;
  /** In per cent of the upload. */
  onProgress(percent: number): void;
}

const POLLS = 10;

/** The exercise of a request whose answer got lost: the newest one then, still without a video. */
async function findCreated({ name, muscleGroup }: Description): Promise<string | undefined> {
  const { data } = await client.get<PagedResponse<object>>('/api/exercises/?mine=true');
  const [newest] = extractResults(data).map(normalizeExercise);
  const isThis =
    newest?.name?.trim() === name.trim() && (newest.muscleGroup ?? '') === muscleGroup && !newest.thumbnailUrl;
  return isThis ? newest.id : undefined;
}

/**
 * Gives the function that makes an exercise with its video and resolves with its id. It remembers how far a failed
 * attempt came, and the next one goes on from there: a lost connection never leads to a second exercise.
 */
export function createExerciseSaver(): (exercise: ExerciseToSave) => Promise<string> {
  let sent: Description | undefined;
  let createdId: string | undefined;
  let prepared: { sourceUri: string; video: PreparedExerciseVideo } | undefined;
  let doneUri: string | undefined;
  let hasTriedToJoin = false;

  const create = async (wanted: Description): Promise<string> => {
    createdId ??= sent && (await findCreated(sent));
    if (createdId === undefined) {
      sent = wanted;
      const { data } = await client.post<object>('/api/exercises/', wanted);
      createdId = normalizeExercise(data).id;
    } else if (sent?.name !== wanted.name || sent.muscleGroup !== wanted.muscleGroup) {
      await client.patch(`/api/exercises/${encodeURIComponent(createdId)}/`, wanted);
      sent = wanted;
    }
    return createdId;
  };

  const upload = async (id: string, { videoUri: sourceUri, onStatus, onProgress }: ExerciseToSave) => {
    if (prepared?.sourceUri !== sourceUri) {
      prepared = { sourceUri, video: await prepareExerciseVideoForUpload({ sourceUri, onStatus }) };
    }
    onStatus('Uploading optimized video…');
    try {
      return normalizeExercise(await uploadExerciseVideo(id, prepared.video, onProgress));
    } catch (error) {
      // Otherwise it was the files, not the connection.
      if (!(error instanceof ApiRequestError)) prepared = undefined;
      throw error;
    }
  };

  const giveVideo = async (id: string, exercise: ExerciseToSave) => {
    const { exercise: latest, status } = await pollExerciseUntilSettled({
      initialExercise: await upload(id, exercise),
      fetchLatest: () => useExerciseStore.getState().fetchExerciseById(id, ['myExercises']),
      onUpdate: (record) => exercise.onStatus(getExerciseProcessingMessage(record) ?? 'Video ready.'),
      maxAttempts: POLLS,
    });
    prepared = undefined;
    if (status === 'failed') throw new Error(latest?.processingError || 'Video processing failed.');
    doneUri = exercise.videoUri;
  };

  const join = async (id: string, workoutId: string) => {
    const { fetchWorkoutDetail, loadWorkouts, loadWorkoutExercises } = useStore.getState();
    const isThere = hasTriedToJoin && itemsOfDetail(await fetchWorkoutDetail(workoutId)).some((item) => item.id === id);
    hasTriedToJoin = true;
    if (!isThere) {
      await client.post(`/api/workouts/${encodeURIComponent(workoutId)}/add_exercises/`, { exerciseIds: [id] });
    }
    await loadWorkouts();
    await loadWorkoutExercises(workoutId, { force: true });
  };

  return async (exercise) => {
    const { name, muscleGroup, videoUri, workoutId } = exercise;
    const id = await create({ name, muscleGroup });
    if (doneUri !== videoUri) await giveVideo(id, exercise);
    const { fetchMyExercises, fetchExerciseById } = useExerciseStore.getState();
    await fetchMyExercises();
    await fetchExerciseById(id, ['myExercises']);
    if (workoutId) await join(id, workoutId);
    return id;
  };
}
