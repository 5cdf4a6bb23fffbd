import { keyValue } from '@/native/keyValue';

import { inTurn } from '../inTurn';

type Edit<Entry> = (entries: Record<string, Entry>) => void;

/** What a cache knows about its files: one JSON object in the key-value store, with an entry for each file. */
export interface CacheIndex<Entry> {
  read(): Promise<Readonly<Record<string, Entry>>>;
  /**
   * `edit` gets the entries as the last change left them. It replaces or deletes entries and must not wait: whatever
   * takes time comes before or after, and looks again at what it means to change.
   */
  change(edit: Edit<Entry>): Promise<void>;
  /** Forgets all entries once `emptyFolder` has run. What is read or changed after the call waits for it. */
  clear(emptyFolder: () => Promise<void>): Promise<void>;
}

export function createCacheIndex<Entry>(storageKey: string): CacheIndex<Entry> {
  // A list of pictures asks for the index once for each, and it seldom differs: it is taken apart only when it does.
  let knownText: string | null = null;
  let known: Readonly<Record<string, Entry>> = {};
  /** Edits that wait for their turn; they are stored together. */
  let waiting: { edits: Edit<Entry>[]; stored: Promise<void> } | undefined;

  async function load() {
    const text = await keyValue.getItem(storageKey).catch(() => null);
    if (text !== knownText) {
      known = parse<Entry>(text);
      knownText = text;
    }
    return known;
  }

  function waitForTurn() {
    const edits: Edit<Entry>[] = [];
    const stored = inTurn(storageKey, async () => {
      if (waiting?.edits === edits) waiting = undefined;
      const entries = { ...(await load()) };
      for (const edit of edits) edit(entries);
      await keyValue.setItem(storageKey, JSON.stringify(entries));
    });
    return { edits, stored };
  }

  return {
    read: () => inTurn(storageKey, load),
    change(edit) {
      waiting ??= waitForTurn();
      waiting.edits.push(edit);
      return waiting.stored;
    },
    clear(emptyFolder) {
      waiting = undefined;
      return inTurn(storageKey, async () => {
        await emptyFolder();
        await keyValue.removeItem(storageKey);
      });
    },
  };
}

/** An unreadable index is an empty one: all that is lost is what can be fetched again. */
function parse<Entry>(text: string | null): Record<string, Entry> {
  try {
    const entries: unknown = JSON.parse(text ?? '{}');
    return typeof entries === 'object' && entries !== null && !Array.isArray(entries)
      ? (entries as Record<string, Entry>)
      : {};
  } catch {
    return {};
  }
}
