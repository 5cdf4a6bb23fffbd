import type { FastifyRequest } from 'fastify';

import { now } from '../../clock';
import type { Data } from '../../data';
import { exercises, type Exercise } from './records';
import { deleteFilm, filmFolder, type Film, type FilmFile } from '../../media/film';
import { deleteSource, makeFilm, VideoProblem } from '../../media/video';
import { receiveVideo } from '../../media/videoForm';

/** Makes the films of uploaded videos, one at a time. */
export class VideoWork {
  private last = Promise.resolve();
  private readonly stopping = new AbortController();

  constructor(
    private readonly data: Data,
    private readonly uploadDir: string,
  ) {}

  /**
   * Takes in an uploaded video. Much can change while it arrives, so only then `choose` says which exercise it is for,
   * or that none needs it any more.
   */
  async receive(request: FastifyRequest, choose: () => Exercise | undefined): Promise<void> {
    const upload = await receiveVideo(request, this.uploadDir);
    let exercise: Exercise | undefined;
    try {
      exercise = choose();
    } finally {
      if (!exercise) await deleteFilm(this.uploadDir, upload);
    }
    if (exercise) await this.add(exercise, upload);
  }

  /** What the exercise has shown so far stays until the new film is ready. */
  private async add(exercise: Exercise, upload: Film): Promise<void> {
    const former = exercise.upload;
    this.update(exercise.id, {
      upload,
      processingStatus: 'pending',
      processingError: '',
      processingStartedAt: null,
      processingFinishedAt: null,
    });
    this.queue(exercise.id, upload);
    await deleteFilm(this.uploadDir, former);
  }

  /** Goes on with what an earlier run of the service left undone. */
  resume(): void {
    for (const { id, upload } of this.data.table(exercises).all()) if (upload) this.queue(id, upload);
  }

  async stop(): Promise<void> {
    this.stopping.abort();
    await this.last;
  }

  private queue(exerciseId: string, upload: Film): void {
    this.last = this.last
      .then(() => this.process(exerciseId, upload))
      .catch((error) => console.error('The work on a video broke off:', error));
  }

  private async process(exerciseId: string, upload: Film): Promise<void> {
    const { signal } = this.stopping;
    const folder = filmFolder(this.uploadDir, upload);
    if (signal.aborted || !this.isWanted(exerciseId, upload)) return;

    this.update(exerciseId, { processingStatus: 'processing', processingStartedAt: now() });
    let files: FilmFile[];
    try {
      files = await makeFilm(folder, upload.files, signal);
    } catch (error) {
      if (!this.isWanted(exerciseId, upload)) return deleteFilm(this.uploadDir, upload);
      // The next start goes on with it.
      if (signal.aborted) return;
      await this.finish(exerciseId, { processingStatus: 'failed', processingError: explain(error) });
      return deleteFilm(this.uploadDir, upload);
    }
    if (!this.isWanted(exerciseId, upload)) return deleteFilm(this.uploadDir, upload);
    const former = this.data.table(exercises).get(exerciseId)?.film ?? null;
    await this.finish(exerciseId, { processingStatus: 'ready', film: { ...upload, files } });
    await deleteFilm(this.uploadDir, former);
    await deleteSource(folder);
  }

  /** The exercise may have been deleted meanwhile, or have got another video. */
  private isWanted(exerciseId: string, upload: Film): boolean {
    return this.data.table(exercises).get(exerciseId)?.upload?.id === upload.id;
  }

  /** Files may only be deleted when the data no longer name them, even if the service ends the moment after. */
  private finish(exerciseId: string, result: Partial<Exercise>): Promise<void> {
    this.update(exerciseId, { ...result, upload: null, processingFinishedAt: now() });
    return this.data.save();
  }

  private update(exerciseId: string, changes: Partial<Exercise>): void {
    this.data.table(exercises).update(exerciseId, changes);
  }
}

function explain(error: unknown): string {
  if (error instanceof VideoProblem) return error.message;
  console.error('A video could not be processed:', error);
  const tookTooLong = (error as { killed?: boolean }).killed === true;
  return tookTooLong
    ? 'Processing this video took too long. Try a shorter one.'
    : 'This video could not be processed. Try to record it again.';
}
