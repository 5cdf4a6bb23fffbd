import { isForeignAnswer, type ApiAnswer } from './apiRequest';
import { ApiRequestError, client } from './client';
import { read } from './fields';
import { extractResults } from './paging';
import { byPhoneClock } from './serverClock';

/** How far a phone's clock may be from the server's. */
const CLOCKS_APART_MS = 5 * 60_000;

export type Recognise = (record: ReturnType<typeof read>) => boolean;

interface Place {
  /** A list of the server that names what was made. */
  path: string;
  params?: Record<string, string | number>;
  /** The field with the list, where the answer holds more. */
  listIn?: string;
  /** Ids of what was there before the create was first sent: the same thing may well be wanted twice. */
  before?: readonly string[];
  /** Whether a record of it is what was sent. */
  isIt(record: ReturnType<typeof read>, index: number): boolean;
}

const camelCase = (name: string) => name.replace(/_([a-z])/g, (_, letter: string) => letter.toUpperCase());

/** For `isIt`: a record says the same as what was sent, as far as that consists of texts and numbers. */
export const saysAll =
  (sent: object): Recognise =>
  ({ text, number }) =>
    Object.entries(sent).every(([name, value]) => {
      if (typeof value === 'number') return number(camelCase(name), null) === value;
      return typeof value !== 'string' || text(camelCase(name)) === value;
    });

/**
 * Looks for what a create has made whose answer was lost, before it is sent again: not every server knows a repeated one.
 * `since` is when it was first sent, so that nothing older is taken for it. Gives the record as if the create had just
 * been answered; undefined when it isn't there. Rejects when the server can't tell.
 */
export async function findMade(since: number, place: Place): Promise<ApiAnswer<object> | undefined> {
  const { path, params, listIn, before = [], isIt } = place;
  const isNew = (record: object) => {
    const { text } = read(record);
    if (before.includes(text('id'))) return false;
    const createdAt = Date.parse(text('createdAt'));
    return Number.isNaN(createdAt) || byPhoneClock(createdAt) > since - CLOCKS_APART_MS;
  };
  try {
    const { status, data } = await client.get(path, { params });
    const records = listIn ? read(data).value(listIn) : extractResults(data);
    const [found] = read({ records }).list('records', (record, index) =>
      isNew(record) && isIt(read(record), index) ? record : null,
    );
    return found && { status, data: found };
  } catch (error) {
    // A server without such a list can still take the create. One that is just starting again tells later.
    const isAnswered = error instanceof ApiRequestError && !isForeignAnswer(error);
    if (isAnswered && (error.response?.status ?? 500) < 500) return undefined;
    throw error;
  }
}
