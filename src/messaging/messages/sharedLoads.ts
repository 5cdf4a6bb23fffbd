const THROTTLE_MS = 1000;

/**
 * Loads that many ask for: while one runs, all others under its name wait for the same answer, and within a second after
 * a good one they need none.
 */
export function createSharedLoads() {
  let running = new Map<string, Promise<void>>();
  let loadedAt = new Map<string, number>();
  return {
    /** `load` never rejects, and gives whether it was a good one. */
    run(name: string, load: () => Promise<boolean>): Promise<void> {
      const known = running.get(name);
      if (known) return known;
      if (Date.now() - (loadedAt.get(name) ?? -Infinity) < THROTTLE_MS) return Promise.resolve();
      const [runs, times] = [running, loadedAt];
      const begun = load().then((isGood) => {
        runs.delete(name);
        if (isGood) times.set(name, Date.now());
        else times.delete(name);
      });
      running.set(name, begun);
      return begun;
    },
    /** The next ones load anew, whatever still runs. */
    forget(): void {
      running = new Map();
      loadedAt = new Map();
    },
  };
}
