import { queueExerciseAdd, queueExerciseDelete, queueExerciseUpdate } from './exerciseEdits';
import { queueSessionDelete, queueSessionRestart, queueSessionUpdate } from './sessionEdits';
import { queueSetLog } from './setLogs';

/** Whoever shows sessions lays these over them. */
export const sessionEdits = [
  queueSessionUpdate,
  queueSessionRestart,
  queueSessionDelete,
  queueExerciseAdd,
  queueExerciseUpdate,
  queueExerciseDelete,
  queueSetLog,
];
