import type { Records, Step } from './records';

/** Outlives the engine, as a disk does. A Map is one. */
export interface Stored extends Iterable<[string, Uint8Array]> {
  get(name: string): Uint8Array | undefined;
  set(name: string, value: Uint8Array): void;
  delete(name: string): void;
}

/** For one engine at a time, outside of the app. `fail` ends a step before anything of it is kept. */
export function createMemoryStep(stored: Stored, fail?: () => void): Step {
  let last: Promise<unknown> = Promise.resolve();
  return (work) => {
    const run = last.then(async () => {
      const changes = new Map<string, Uint8Array | undefined>();
      const list = (prefix: string) => {
        const now = new Map<string, Uint8Array | undefined>([...stored, ...changes]);
        return [...now].filter(([name, value]) => value && name.startsWith(prefix)) as [string, Uint8Array][];
      };
      const records: Records = {
        get: async (name) => (changes.has(name) ? changes.get(name) : stored.get(name)),
        list: async (prefix) => list(prefix),
        names: async (prefix) => list(prefix).map(([name]) => name),
        put: (name, value) => void changes.set(name, value),
        delete: (name) => void changes.set(name, undefined),
      };
      const result = await work(records);
      fail?.();
      for (const [name, value] of changes) {
        if (value) stored.set(name, value);
        else stored.delete(name);
      }
      return result;
    });
    last = run.catch(() => {});
    return run;
  };
}
