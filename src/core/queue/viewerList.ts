import type { ViewerScope } from '../session/viewer';
import type { OutboxEntry, OutboxStrategy } from './records';
import { coalesce, dropUnsentCreate, requeueStranded } from './rules';
import { withinTime, type Clock } from './time';

export interface OutboxChange {
  put: OutboxEntry[];
  /** Ids; missing ones are fine. */
  remove: string[];
}

/** Both reject when the device fails. */
export interface OutboxStorage {
  /** Oldest first. */
  load(viewer: ViewerScope): Promise<OutboxEntry[]>;
  /** Applies all of a change or nothing, and leaves other entries alone. Changes are applied in the order of calls. */
  save(viewer: ViewerScope, change: OutboxChange): Promise<void>;
}

interface Surroundings {
  storage: OutboxStorage;
  clock: Clock;
  onChange(): void;
  /** The stored actions could not be read at first, and are here now. */
  onLateRead(): void;
  /** The device has caught up. */
  onStored(): void;
}

const STORAGE_LIMIT_MS = 10_000;
const TRY_AGAIN_MS = 30_000;

export type ViewerList = ReturnType<typeof createViewerList>;

/**
 * One account's waiting actions. Memory leads and the device follows: only differences are written, so what hasn't been
 * read yet can't be overwritten, and a device that fails is caught up with later.
 */
export function createViewerList(
  viewer: ViewerScope,
  { storage, clock, onChange, onLateRead, onStored }: Surroundings,
) {
  let entries: readonly OutboxEntry[] = [];
  let isRead = false;
  let hasFailed = false;
  /** Keys of what was added while the stored actions couldn't be read. Stored ones with these keys count no more. */
  const newerKeys = new Set<string | null>();
  /** What the device holds; undefined where it may hold something: a write failed, or was another tab's. */
  const stored = new Map<string, OutboxEntry | undefined>();

  async function read(): Promise<void> {
    const found = await withinTime(clock, STORAGE_LIMIT_MS, storage.load(viewer));
    const own = new Set([...stored.keys(), ...entries.map(({ id }) => id)]);
    const older = found.filter(({ id }) => !own.has(id));
    for (const entry of older) stored.set(entry.id, entry);
    const valid = older.filter(({ dedupeKey }) => dedupeKey === null || !newerKeys.has(dedupeKey));
    entries = [...requeueStranded(valid, clock.now()), ...entries];
    isRead = true;
    onChange();
    if (hasFailed) onLateRead();
  }

  let isLeft = false;
  function unwritten(): OutboxChange {
    if (isLeft) return { put: [], remove: [] };
    const kept = new Set(entries.map(({ id }) => id));
    return {
      put: entries.filter((entry) => stored.get(entry.id) !== entry),
      remove: [...stored.keys()].filter((id) => !kept.has(id)),
    };
  }

  async function write(): Promise<void> {
    const { put, remove } = unwritten();
    if (put.length + remove.length === 0) return;
    for (const { id } of put) stored.set(id, undefined);
    await withinTime(clock, STORAGE_LIMIT_MS, storage.save(viewer, { put, remove }));
    for (const entry of put) stored.set(entry.id, entry);
    for (const id of remove) stored.delete(id);
    onStored();
  }

  async function succeeds(step: () => Promise<void>, warning: string): Promise<boolean> {
    try {
      await step();
      return true;
    } catch (error) {
      console.warn(warning, error);
      return false;
    }
  }

  let isKept = true;
  function noteKept(next: boolean): void {
    if (next === isKept) return;
    isKept = next;
    onChange();
  }

  let cancelRetry: (() => void) | undefined;
  async function catchUp(): Promise<void> {
    cancelRetry?.();
    cancelRetry = undefined;
    const couldRead = isRead || (await succeeds(read, '[social-outbox] load failed; starting empty'));
    const couldWrite = await succeeds(write, '[social-outbox] persist failed');
    hasFailed ||= !couldRead;
    noteKept(couldWrite || entries.length === 0);
    if (!couldRead || !couldWrite) cancelRetry = clock.after(TRY_AGAIN_MS, () => void store());
  }

  let last = Promise.resolve();
  let next: Promise<void> | undefined;
  /** Resolves once the list as it is now is on the device, or the device has failed; that is tried again. */
  function store(): Promise<void> {
    next ??= last.then(() => {
      next = undefined;
      return catchUp();
    });
    last = next;
    return next;
  }

  function change(update: (entries: readonly OutboxEntry[]) => readonly OutboxEntry[]): void {
    const changed = update(entries);
    if (changed === entries) return;
    entries = changed;
    onChange();
    void store();
  }

  return {
    viewer,
    entries: () => entries,
    /** False while an action is in memory only. */
    isKept: () => isKept,
    /** Resolves once the stored actions are here, or the device has failed to give them. */
    opened: store(),
    store,
    /** What the device doesn't have yet. */
    unwritten,
    change,
    /** Another tab has taken over: nothing of this may be written any more. */
    leave: () => void (isLeft = true),
    /** Resolves like `store`. Gives false when the action is being sent or isn't here. */
    async drop(id: string): Promise<boolean> {
      const before = entries;
      change((list) => dropUnsentCreate(list, id));
      const isDropped = entries !== before;
      // The device may give it later, though it is over.
      if (!isRead && !entries.some((entry) => entry.id === id)) stored.set(id, undefined);
      await store();
      return isDropped;
    },
    /** Resolves like `store`. Gives false when the action changes nothing and was left out. */
    async add(entry: OutboxEntry, strategy: OutboxStrategy, isFirstHand: boolean): Promise<boolean> {
      // A tab that has closed since may have taken it already.
      if (entries.some(({ id }) => id === entry.id)) return true;
      // Or it has stored it, which a later reading must not take for one more action.
      if (!isFirstHand) stored.set(entry.id, undefined);
      if (!isRead && strategy !== 'append') newerKeys.add(entry.dedupeKey);
      // The order of actions must not depend on the device's clock.
      const newest = Math.max(0, ...entries.map(({ createdAt }) => createdAt));
      const added = {
        ...entry,
        createdAt: Math.max(entry.createdAt, newest + 1),
        untried: isRead && isFirstHand,
      };
      change((list) => coalesce(list, added, strategy));
      const isKept = entries.some(({ id }) => id === entry.id);
      await store();
      return isKept;
    },
  };
}
