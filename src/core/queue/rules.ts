import type { OutboxEntry, OutboxStrategy, TogglePayload } from './records';

export const OUTBOX_MAX_ATTEMPTS = 8;
/** Silence alone never ends an action: it only makes the wait grow to its longest. */
const MAX_UNANSWERED_ATTEMPTS = 6;
const LONGEST_DELAY_MS = 30_000;

type Entries = readonly OutboxEntry[];

/** How the error of an answered send begins. */
export const HTTP = 'http ';

export const outboxRetryDelayMs = (attempts: number): number =>
  Math.min(LONGEST_DELAY_MS, 1000 * 2 ** Math.max(0, attempts - 1));

/** Won't be sent any more unless the person asks for it. */
export const isGivenUp = ({ status, attempts }: Pick<OutboxEntry, 'status' | 'attempts'>): boolean =>
  status === 'failed' && isExhausted(attempts);

export const isExhausted = (attempts: number): boolean => attempts >= OUTBOX_MAX_ATTEMPTS;

/** Without a status nobody answered, or the handler's own code failed. */
export const isRetryableSendFailure = (status: number | undefined): boolean =>
  status === undefined || [408, 425, 429].includes(status) || status >= 500;

/** A proxy answers with these while the server behind it restarts, so they count as silence. */
export const isServerAway = (status: number | undefined): boolean => [502, 503, 504].includes(status ?? 0);

export const attemptsAfter = (attempts: number, isAnswered: boolean): number =>
  isAnswered ? attempts + 1 : Math.max(attempts, Math.min(attempts + 1, MAX_UNANSWERED_ATTEMPTS));

function isToggle(payload: unknown): payload is TogglePayload {
  return typeof payload === 'object' && payload !== null && 'desired' in payload && 'baseline' in payload;
}

/** Adds an action. One that is being sent stays beside it. */
export function coalesce(entries: Entries, entry: OutboxEntry, strategy: OutboxStrategy): OutboxEntry[] {
  if (strategy === 'append' || entry.dedupeKey === null) return [...entries, entry];
  const related = entries.filter(({ dedupeKey }) => dedupeKey === entry.dedupeKey);
  const replaced = related.filter(({ status }) => status !== 'sending');
  const kept = entries.filter((other) => !replaced.includes(other));
  const untried = entry.untried && related.every((other) => other.untried);
  const lastError = replaced.find((other) => other.lastError !== null)?.lastError ?? null;
  if (strategy !== 'toggle' || !isToggle(entry.payload)) return [...kept, { ...entry, untried, lastError }];

  const before = replaced[0]?.payload;
  const baseline = isToggle(before) ? before.baseline : entry.payload.baseline;
  // After a send nobody can be sure of what the server has, so that even a return to the start is sent.
  if (untried && entry.payload.desired === baseline) return kept;
  return [...kept, { ...entry, untried, payload: { ...entry.payload, baseline } }];
}

/** When a failed action may be sent again; others may at once, and so may all when the clock was set back. */
const readyAt = ({ status, attempts, updatedAt }: OutboxEntry, now: number): number =>
  status === 'failed' && updatedAt <= now ? updatedAt + outboxRetryDelayMs(attempts) : 0;

export const comesBefore = (a: OutboxEntry, b: OutboxEntry): boolean =>
  a.createdAt < b.createdAt || (a.createdAt === b.createdAt && a.id < b.id);

type Choice = (entry: OutboxEntry) => boolean;

/**
 * What may be sent as soon as its time comes. An action never overtakes an older one with its key that is still to be
 * sent: the server must hear of them in order.
 */
function candidates(entries: Entries, mayGo: Choice): Entries {
  const followsRelated = (entry: OutboxEntry) =>
    entry.dedupeKey !== null &&
    entries.some((other) => other.dedupeKey === entry.dedupeKey && !isGivenUp(other) && comesBefore(other, entry));
  return entries.filter(
    (entry) => entry.status !== 'sending' && !isExhausted(entry.attempts) && mayGo(entry) && !followsRelated(entry),
  );
}

/** The oldest action that may be sent now. Those that wait for their next try let others pass. */
export function nextSendableEntry(entries: Entries, now: number, mayGo: Choice): OutboxEntry | undefined {
  return candidates(entries, mayGo)
    .filter((entry) => readyAt(entry, now) <= now)
    .reduce<OutboxEntry | undefined>((first, entry) => (first && comesBefore(first, entry) ? first : entry), undefined);
}

/** When the first failed action may be sent again; undefined when none has failed. */
export function nextWakeAt(entries: Entries, now: number, mayGo: Choice): number | undefined {
  const times = candidates(entries, mayGo)
    .filter(({ status }) => status === 'failed')
    .map((entry) => readyAt(entry, now));
  return times.length > 0 ? Math.min(...times) : undefined;
}

const changeEntry = (entries: Entries, id: string, change: (entry: OutboxEntry) => Partial<OutboxEntry>) =>
  entries.map((entry) => (entry.id === id ? { ...entry, ...change(entry) } : entry));

export const markSending = (entries: Entries, id: string, now: number): OutboxEntry[] =>
  changeEntry(entries, id, () => ({ status: 'sending', updatedAt: now, untried: false }));

export const markFailed = (
  entries: Entries,
  id: string,
  { attempts, lastError, now }: { attempts: number; lastError: string; now: number },
): OutboxEntry[] => changeEntry(entries, id, () => ({ status: 'failed', attempts, lastError, updatedAt: now }));

/** `reason` is for the person. */
export const giveUp = (entries: Entries, id: string, reason: string, now: number): OutboxEntry[] =>
  markFailed(entries, id, { attempts: OUTBOX_MAX_ATTEMPTS, lastError: reason, now });

/** Begins anew with what was given up, or doesn't wait for the next try. */
export const tryAgain = (entries: Entries, id: string, now: number): OutboxEntry[] =>
  changeEntry(entries, id, ({ status }) =>
    status === 'failed' ? { status: 'queued', attempts: 0, updatedAt: now } : {},
  );

/** The connection is back: what nobody answered needn't wait for its next try. */
export function hurryUnanswered(entries: Entries): Entries {
  const waitsInVain = ({ status, attempts, lastError }: OutboxEntry) =>
    status === 'failed' && !isExhausted(attempts) && !lastError?.startsWith(HTTP);
  return entries.some(waitsInVain)
    ? entries.map((entry) => (waitsInVain(entry) ? { ...entry, status: 'queued' } : entry))
    : entries;
}

export const removeEntry = (entries: Entries, id: string): OutboxEntry[] => entries.filter((entry) => entry.id !== id);

const CUT_SHORT = 'cut short';

/** For a send that was cut short: whether it arrived is not known. */
export const requeue = (entries: Entries, id: string, now: number): OutboxEntry[] =>
  changeEntry(entries, id, () => ({ status: 'queued', lastError: CUT_SHORT, updatedAt: now }));

/** The same for all sends that the end of the app cut short. */
export const requeueStranded = (entries: Entries, now: number): Entries =>
  entries.filter(({ status }) => status === 'sending').reduce<Entries>((all, { id }) => requeue(all, id, now), entries);

/** The same list when the action is being sent or isn't there. */
export const dropUnsentCreate = <List extends Entries>(entries: List, id: string): List | OutboxEntry[] =>
  entries.some((entry) => entry.id === id && entry.status !== 'sending') ? removeEntry(entries, id) : entries;

/** A newer tap on the same target, whose own answer will say what holds. */
export const findNewerTap = (entries: Entries, sent: OutboxEntry): OutboxEntry | undefined =>
  isToggle(sent.payload) && sent.dedupeKey !== null
    ? entries.find(
        ({ id, kind, dedupeKey, payload }) =>
          id !== sent.id && kind === sent.kind && dedupeKey === sent.dedupeKey && isToggle(payload),
      )
    : undefined;

/** The newer tap, if there is one, then starts from what held before the refused action. */
export function removeRefused(entries: Entries, refused: OutboxEntry, newerTap?: OutboxEntry): OutboxEntry[] {
  const left = removeEntry(entries, refused.id);
  if (!newerTap) return left;
  const { baseline } = refused.payload as TogglePayload;
  return changeEntry(left, newerTap.id, ({ payload }) => ({ payload: { ...(payload as TogglePayload), baseline } }));
}

/** For `reconcile`: puts the server's item in the place of the one that was made on the device. */
export function swapOptimisticEntity<Item extends { id: unknown }>(
  items: readonly Item[],
  localId: string,
  serverItem: Item,
): readonly Item[] {
  if (!items.some(({ id }) => id === localId)) return items;
  return items
    .filter(({ id }) => id === localId || id !== serverItem.id)
    .map((item) => (item.id === localId ? serverItem : item));
}
