const THROTTLE_MS = 1000;

export interface LoadOptions {
  /** Also finds what came in since the last load, or since the one that still runs was answered. */
  anew?: boolean;
}

/**
 * Loads that many ask for: while one runs, all others under its name wait for the same answer, and within a second after
 * a good one they need none. Who asks for one `anew` gets one that begins after that.
 */
export function createSharedLoads() {
  let running = new Map<string, Promise<boolean>>();
  let following = new Map<string, Promise<boolean>>();
  let loadedAt = new Map<string, number>();

  function begin(name: string, load: () => Promise<boolean>): Promise<boolean> {
    const [runs, times] = [running, loadedAt];
    const begun = load().then((isGood) => {
      runs.delete(name);
      if (isGood) times.set(name, Date.now());
      else times.delete(name);
      return isGood;
    });
    runs.set(name, begun);
    return begun;
  }

  function beginAfter(known: Promise<boolean>, name: string, load: () => Promise<boolean>): Promise<boolean> {
    const waiting = following;
    const next = known.then(() => {
      waiting.delete(name);
      return running.get(name) ?? begin(name, load);
    });
    waiting.set(name, next);
    return next;
  }

  return {
    /** `load` never rejects, and gives whether it was a good one. */
    run(name: string, load: () => Promise<boolean>, { anew = false }: LoadOptions = {}): Promise<boolean> {
      const known = running.get(name);
      if (anew) return known ? (following.get(name) ?? beginAfter(known, name, load)) : begin(name, load);
      if (known) return known;
      // The clock may have been set back since.
      if (Math.abs(Date.now() - (loadedAt.get(name) ?? -Infinity)) < THROTTLE_MS) return Promise.resolve(true);
      return begin(name, load);
    },
    /** The next ones load anew, whatever still runs. */
    forget(): void {
      running = new Map();
      following = new Map();
      loadedAt = new Map();
    },
  };
}
