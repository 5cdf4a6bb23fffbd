import type { ProcessingStep } from '../types';
import type { FinishedRecording } from './finishRecording';
import type { CutVideo } from './processVideo';

/** What the page asks a worker for. */
export type Task =
  { name: 'finishRecording'; file: Blob } | { name: 'processVideo'; file: Blob; startSec: number; endSec: number };

export interface Results {
  finishRecording: FinishedRecording;
  processVideo: CutVideo;
}

/** Any number of steps, and then one of the others. */
export type Reply = { step: ProcessingStep } | { result: Results[Task['name']] } | { error: string };
