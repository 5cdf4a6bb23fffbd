/**
 * Serializes asynchronous work per conversation, while different conversations run independently.
 * Repeated requests during a run collapse into one further pass, and their callers share the
 * promise of the whole loop. Delayed requests end in the same path.
 */
interface Runner {
  isAskedAgain: boolean;
  done: Promise<void>;
}

/** Runs `work` for each conversation once at a time. Asked while it runs, it does so once more afterwards. */
export function createRunners(isCurrent: () => boolean, work: (conversationId: string) => Promise<void>) {
  const running = new Map<string, Runner>();
  const timers = new Map<string, ReturnType<typeof setTimeout>>();

  async function runWhileAsked(conversationId: string, runner: Runner): Promise<void> {
    do {
      // Cleared before the work, so a request made during it survives until the loop's check.
      runner.isAskedAgain = false;
      await work(conversationId);
    } while (runner.isAskedAgain && isCurrent());
    running.delete(conversationId);
  }

  function run(conversationId: string): Promise<void> {
    clearTimeout(timers.get(conversationId));
    timers.delete(conversationId);
    const known = running.get(conversationId);
    if (known) {
      known.isAskedAgain = true;
      return known.done;
    }
    const runner: Runner = { isAskedAgain: false, done: Promise.resolve() };
    // Entered before the work starts, since its first part runs synchronously.
    running.set(conversationId, runner);
    runner.done = runWhileAsked(conversationId, runner);
    return runner.done;
  }

  return {
    run,
    runLater(conversationId: string, delayMs: number): void {
      // The first timer stands: with 4000 ms pending, asking for 1000 changes nothing.
      if (timers.has(conversationId)) return;
      const start = () => {
        timers.delete(conversationId);
        if (isCurrent()) void run(conversationId);
      };
      timers.set(conversationId, setTimeout(start, delayMs));
    },
  };
}
