/*
 * Gives a simulation repeatable chance and a clock of its own, so that minutes pass without real
 * waiting. Tasks planned through `after` or `wait` share one list, and `pass` takes them from it
 * by due time, moving `now` to each. It lets promise work settle after every task, so what that
 * work plans within the same span still runs in the same pass.
 */
import type { Clock } from '../time';

/** Numbers from 0 to 1 that are the same for the same seed. */
export function createRandom(seed: number) {
  let state = seed;
  // Mulberry32.
  const next = (): number => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    // The unsigned shift and the division keep the result below 1, so `pick` never indexes past
    // the end of its list, and `between(1, 300)` gives 1 to 299.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  return {
    chance: (probability: number): boolean => next() < probability,
    between: (from: number, to: number): number => Math.floor(from + next() * (to - from)),
    pick: <Item>(items: readonly Item[]): Item => items[Math.floor(next() * items.length)]!,
  };
}
export type Random = ReturnType<typeof createRandom>;

const MOST_STEPS = 20_000;
const START = 1_700_000_000_000;

/** A clock that only moves when it is told to. */
export function createTime(write: (line: string) => void) {
  let now = START;
  let tasks: { at: number; task(): void }[] = [];
  const clock: Clock = {
    now: () => now,
    after(ms, task) {
      const planned = { at: now + ms, task };
      tasks.push(planned);
      return () => {
        tasks = tasks.filter((other) => other !== planned);
      };
    },
  };
  /** Lets everything run that waits for nothing but its turn. */
  const settle = () => new Promise((resolve) => setImmediate(resolve));
  return {
    clock,
    log: (text: string) => write(`${now - START} ms ${text}`),
    wait: (ms: number) => new Promise<void>((resolve) => void clock.after(ms, resolve)),
    async pass(ms: number): Promise<void> {
      const end = now + ms;
      await settle();
      for (let steps = 0; ; steps++) {
        if (steps > MOST_STEPS) throw new Error('Something runs without end');
        // Of tasks due at the same moment the one planned first wins, since `<=` keeps the earlier
        // in the list.
        const next = tasks.reduce<(typeof tasks)[0] | undefined>((a, b) => (a && a.at <= b.at ? a : b), undefined);
        if (!next || next.at > end) break;
        tasks = tasks.filter((task) => task !== next);
        // A negative delay would otherwise turn the clock back.
        now = Math.max(now, next.at);
        next.task();
        await settle();
      }
      now = end;
    },
  };
}
export type Time = ReturnType<typeof createTime>;
