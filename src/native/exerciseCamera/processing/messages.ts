import type { FinishedRecording } from './finishRecording';
import type { CutVideo } from './processVideo';

/** What the page asks a worker for. */
export type Task =
  { name: 'finishRecording'; file: Blob } | { name: 'processVideo'; file: Blob; startSec: number; endSec: number };

export interface Results {
  finishRecording: FinishedRecording;
  processVideo: CutVideo;
}

/** Any number of parts from 0 to 1, and then one of the others. */
export type Reply = { progress: number } | { result: Results[Task['name']] } | { error: string };
