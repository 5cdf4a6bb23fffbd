// What people have read outlives the app: it lies on the device, sealed like the messages that wait to be sent. So it can
// be read again without reception, and nobody waits for the first answer after a start.
import type { StoreApi } from 'zustand';

import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { keep, readKept } from '@/core/cache/readThrough';
import { getActiveViewerScope, rememberViewer } from '@/core/session/viewer';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import type { SealedLocalRecord } from '@/e2ee/device/sealing';

import type { ConversationRecord, MessageRecord } from './records';
import type { MessageState } from './state';

const LIST = 'conversations';
const MOST_CONVERSATIONS = 30;
/** As many as a screen and a look back take. */
const MOST_MESSAGES = 40;
const KEPT_MS = 30 * CACHE_TTL.day;
/** Several messages in a row are sealed once. */
const PAUSE_MS = 1000;

const keyOf = (name: string) => cacheKeyForRequest(`kept-talks/${name}`);
const sealedAs = (name: string) => `kept:${name}`;
const viewerId = () => Number(/^user:(\d+)$/.exec(getActiveViewerScope())?.[1] ?? 0);

/** What waits to be sent is kept in the outbox, and what this device couldn't open it may open later. */
const isWorthKeeping = ({ deliveryStatus, isClosed }: MessageRecord) => deliveryStatus === 'sent' && !isClosed;

/** Undefined as long as nothing of the server is known. */
function toKeep(name: string, state: MessageState): readonly object[] | undefined {
  if (name !== LIST) return state.messagesByConversation[name]?.slice(-MOST_MESSAGES).filter(isWorthKeeping);
  if (!state.conversationsLoadedOnce) return undefined;
  // Who is there then, nobody knows.
  return state.conversations.slice(0, MOST_CONVERSATIONS).map((one) => ({ ...one, otherOnline: false }));
}

export function keepTalks(store: Pick<StoreApi<MessageState>, 'getState' | 'subscribe'>): void {
  const changed = new Set<string>();
  let keptList = '';
  let isSameViewer = rememberViewer();
  let timer: ReturnType<typeof setTimeout> | undefined;

  /** Each load makes the list anew, and so does everybody who comes or goes. */
  function isNews(name: string, records: readonly object[]): boolean {
    if (name !== LIST) return true;
    const before = keptList;
    keptList = JSON.stringify(records);
    return keptList !== before;
  }

  async function write(): Promise<void> {
    timer = undefined;
    const names = [...changed];
    changed.clear();
    if (names.length === 0 || !isSameViewer()) return;
    const isStillSame = isSameViewer;
    const seal = await messageE2eeCoordinator.openMessageLocalSealer(viewerId());
    if (!isStillSame()) return;
    for (const name of names) {
      const records = toKeep(name, store.getState());
      if (records && isNews(name, records)) keep(keyOf(name), seal(sealedAs(name), records), KEPT_MS);
    }
  }
  const writeOrWarn = () =>
    void write().catch((error: unknown) => console.warn('[messages] What was read can not be kept.', error));

  store.subscribe((state, before) => {
    if (!isSameViewer()) {
      changed.clear();
      keptList = '';
      isSameViewer = rememberViewer();
    }
    if (state.conversations !== before.conversations) changed.add(LIST);
    if (state.messagesByConversation !== before.messagesByConversation) {
      for (const [id, messages] of Object.entries(state.messagesByConversation)) {
        if (messages !== before.messagesByConversation[id]) changed.add(id);
      }
    }
    if (changed.size > 0) timer ??= setTimeout(writeOrWarn, PAUSE_MS);
  });
}

/** Null where nothing is kept: an empty list says that there was nothing. */
async function open<Kept>(userId: number, name: string): Promise<Kept[] | null> {
  if (!userId) return null;
  try {
    const entry = await readKept<SealedLocalRecord>(keyOf(name));
    if (!entry) return null;
    return (await messageE2eeCoordinator.openMessageLocalRecord(userId, sealedAs(name), entry.value)) as Kept[];
  } catch (error) {
    console.warn('[messages] What was read before could not be opened.', error);
    return null;
  }
}

export const keptConversations = (userId: number) => open<ConversationRecord>(userId, LIST);
export const keptMessages = async (userId: number, conversationId: string) =>
  (await open<MessageRecord>(userId, conversationId)) ?? [];
