import type { FastifyRequest } from 'fastify';

import { now } from '../clock';
import type { Data } from '../data';
import { deleteFilm, filmFolder, type Film, type FilmFile } from './film';
import { deleteSource, makeFilm, VideoProblem } from './video';
import type { Table, TableKey } from '../table';
import { receiveVideo } from './videoForm';

/** What a record that has a video holds of it. */
export interface Filmed {
  id: string;
  film: Film | null;
  /** An uploaded video of which the film isn't made yet. Until then it holds the pictures that came with it. */
  upload: Film | null;
  processingStatus: 'pending' | 'processing' | 'failed' | 'ready';
  processingError: string;
  processingStartedAt: string | null;
  processingFinishedAt: string | null;
}

export const noFilm: Omit<Filmed, 'id'> = {
  film: null,
  upload: null,
  processingStatus: 'ready',
  processingError: '',
  processingStartedAt: null,
  processingFinishedAt: null,
};

/** Makes the films of the videos that are uploaded for the records of one table, one at a time. */
export class VideoWork {
  private last = Promise.resolve();
  private readonly stopping = new AbortController();
  private readonly records: Table<Filmed>;

  constructor(
    private readonly data: Data,
    private readonly uploadDir: string,
    records: TableKey<Filmed>,
  ) {
    this.records = data.table(records);
  }

  /**
   * Takes in an uploaded video. Much can change while it arrives, so only then `choose` says which record it is for,
   * or that none needs it any more.
   */
  async receive(request: FastifyRequest, choose: () => Filmed | undefined): Promise<void> {
    const upload = await receiveVideo(request, this.uploadDir);
    let record: Filmed | undefined;
    try {
      record = choose();
    } finally {
      if (!record) await deleteFilm(this.uploadDir, upload);
    }
    if (record) await this.add(record, upload);
  }

  /** What the record has shown so far stays until the new film is ready. */
  async add(record: Filmed, upload: Film): Promise<void> {
    const former = record.upload;
    this.records.update(record.id, {
      upload,
      processingStatus: 'pending',
      processingError: '',
      processingStartedAt: null,
      processingFinishedAt: null,
    });
    this.queue(record.id, upload);
    await deleteFilm(this.uploadDir, former);
  }

  /** Goes on with what an earlier run of the service left undone. */
  resume(): void {
    for (const { id, upload } of this.records.all()) if (upload) this.queue(id, upload);
  }

  async stop(): Promise<void> {
    this.stopping.abort();
    await this.last;
  }

  private queue(recordId: string, upload: Film): void {
    this.last = this.last
      .then(() => this.process(recordId, upload))
      .catch((error) => console.error('The work on a video broke off:', error));
  }

  private async process(recordId: string, upload: Film): Promise<void> {
    const { signal } = this.stopping;
    const folder = filmFolder(this.uploadDir, upload);
    if (signal.aborted || !this.isWanted(recordId, upload)) return;

    this.records.update(recordId, { processingStatus: 'processing', processingStartedAt: now() });
    let files: FilmFile[];
    try {
      files = await makeFilm(folder, upload.files, signal);
    } catch (error) {
      if (!this.isWanted(recordId, upload)) return deleteFilm(this.uploadDir, upload);
      // The next start goes on with it.
      if (signal.aborted) return;
      await this.finish(recordId, { processingStatus: 'failed', processingError: explain(error) });
      return deleteFilm(this.uploadDir, upload);
    }
    if (!this.isWanted(recordId, upload)) return deleteFilm(this.uploadDir, upload);
    const former = this.records.get(recordId)?.film ?? null;
    await this.finish(recordId, { processingStatus: 'ready', film: { ...upload, files } });
    await deleteFilm(this.uploadDir, former);
    await deleteSource(folder);
  }

  /** The record may have been deleted meanwhile, or have got another video. */
  private isWanted(recordId: string, upload: Film): boolean {
    return this.records.get(recordId)?.upload?.id === upload.id;
  }

  /** Files may only be deleted when the data no longer name them, even if the service ends the moment after. */
  private finish(recordId: string, result: Partial<Filmed>): Promise<void> {
    this.records.update(recordId, { ...result, upload: null, processingFinishedAt: now() });
    return this.data.save();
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
