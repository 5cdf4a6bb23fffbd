/*
 * Checks how a processing status is read from a record and put into words, and how the poll waits
 * for it to settle. One table holds the status, label, message and pending flag of the same record
 * against each other. The poll runs on fake timers through a helper that notes what onUpdate was
 * told and when, so long waits cost no real time.
 */
import {
  getExerciseProcessingLabel,
  getExerciseProcessingMessage,
  isExercisePending,
  normalizeExerciseProcessingStatus,
  pollExerciseUntilSettled,
} from './processing';

// A null in camelCase gives way to the snake_case field, and capitals are lowered. An unknown word
// such as 'queued' counts as ready, so nothing waits for it. 'constructor' is a name that plain
// objects inherit: it would pass a lookup that didn't ask for own keys.
it.each([
  [{ processingStatus: 'pending' }, 'pending', 'Queued', 'Video uploaded. Waiting in queue…', true],
  [{ processing_status: 'PROCESSING' }, 'processing', 'Processing', 'Video is processing…', true],
  [{ processingStatus: null, processing_status: 'failed' }, 'failed', 'Failed', 'Video processing failed.', false],
  [{ processingStatus: 'queued' }, 'ready', 'Ready', null, false],
  [{ processingStatus: 'constructor' }, 'ready', 'Ready', null, false],
  [{}, 'ready', 'Ready', null, false],
  [undefined, 'ready', 'Ready', null, false],
])('%j is %s', (exercise, status, label, message, isPending) => {
  expect(normalizeExerciseProcessingStatus(exercise)).toBe(status);
  expect(getExerciseProcessingLabel(exercise)).toBe(label);
  expect(getExerciseProcessingMessage(exercise)).toBe(message);
  expect(isExercisePending(exercise)).toBe(isPending);
});

it('takes a text as the status itself', () => {
  // Unlike a record's field, a bare text isn't lowered: 'PENDING' matches no status and falls back
  // to ready.
  expect(['pending', 'PENDING'].map(getExerciseProcessingLabel)).toEqual(['Queued', 'Ready']);
});

describe('pollExerciseUntilSettled', () => {
  const pending = { id: '1', processingStatus: 'processing' };
  const ready = { id: '1', processingStatus: 'ready' };
  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());

  /** Lets the poll run to its end and gives what it told, with the time. */
  async function poll(options: Omit<Parameters<typeof pollExerciseUntilSettled>[0], 'onUpdate'>) {
    const start = Date.now();
    const updates: [object | null, number, number][] = [];
    // Not awaited yet: the poll sleeps on a timer that moves when the timers are run below, so
    // waiting here would hang.
    const result = pollExerciseUntilSettled({
      ...options,
      // The fake timers move Date as well, which makes the elapsed time exact.
      onUpdate: (exercise, attempt) => updates.push([exercise, attempt, Date.now() - start]),
    });
    await jest.runAllTimersAsync();
    return { result: await result, updates };
  }

  it('asks nothing when the video is ready already', async () => {
    const fetchLatest = jest.fn();
    // The initial record is still reported, as attempt 0 at time 0, though nothing is fetched.
    const { result, updates } = await poll({ initialExercise: ready, fetchLatest });
    expect(result).toEqual({ exercise: ready, settled: true, status: 'ready' });
    expect(updates).toEqual([[ready, 0, 0]]);
    expect(fetchLatest).not.toHaveBeenCalled();
  });

  it('asks again after a while until the video has settled', async () => {
    const failed = { id: '1', processingStatus: 'failed' };
    // The first call answers pending, later ones failed. That makes two fetches, at 2500 and 5000
    // ms by the default interval.
    const fetchLatest = jest.fn(async () => failed).mockResolvedValueOnce(pending);
    const { result, updates } = await poll({ initialExercise: pending, fetchLatest });
    expect(result).toEqual({ exercise: failed, settled: true, status: 'failed' });
    expect(updates).toEqual([
      [pending, 0, 0],
      [pending, 1, 2500],
      [failed, 2, 5000],
    ]);
  });

  it('gives up after the last attempt, and ends without a record', async () => {
    const fetchLatest = jest.fn(async () => pending);
    const { result } = await poll({ initialExercise: pending, fetchLatest });
    expect(result).toEqual({ exercise: pending, settled: false, status: 'processing' });
    // Attempt 0 reports the initial record without a fetch; attempts 1 to 12 fetch once each, and
    // the twelfth returns instead of waiting again.
    expect(fetchLatest).toHaveBeenCalledTimes(12);

    // No record reads as ready, so the poll ends as settled after one fetch. The null exercise is
    // what tells this from a finished video.
    const gone = await poll({ initialExercise: pending, fetchLatest: async () => null });
    expect(gone.result).toEqual({ exercise: null, settled: true, status: 'ready' });
  });
});
