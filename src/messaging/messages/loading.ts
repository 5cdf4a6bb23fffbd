/*
 * Supplies the store's loading actions: pages of conversations and messages, the unread count, the
 * user search and the start of a conversation. A first load reads the copy kept on the device
 * while the request is on its way, so that something can be shown early, or at all if the request
 * fails. Conversations and messages pass through the book, which turns answers into records and
 * adds messages to the store. Since the viewer, the lists and the next-page addresses may change
 * during any wait, state is checked again before an answer is put in.
 */
import { isRefusedWith } from '@/core/api/apiRequest';
import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { readThrough } from '@/core/cache/readThrough';
import { loadNextPage } from '@/core/edits/growingList';
import { logFailure } from '@/core/logFailure';
import { extractNext, extractResults } from '@/core/api/paging';
import { persist } from '@/core/api/persist';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';

import type { MessageBook } from './book';
import { normalizeUser } from './plainMessage';
import { keptConversations, keptMessages } from './keptTalks';
import { mergeConversationPage, timeOf, upsertConversation } from './order';
import type { ConversationRecord, MessageRecord } from './records';
import { createSharedLoads } from './sharedLoads';
import type { LoadFailure, MessageAccess, MessageLoading } from './state';

const CONVERSATIONS = '/api/messages/conversations/';
export const UNREAD_COUNT = '/api/messages/unread-count/';
/**
 * Encoding keeps an id within its own path segment: 'a/b' becomes 'a%2Fb'.
 */
const pathOf = (conversationId: string) => `${CONVERSATIONS}${encodeURIComponent(conversationId)}/`;

/**
 * A refusal with 403 counts like a 404: in both cases loadMessages notes 'gone' rather than
 * 'lost'.
 */
const isGone = (error: unknown): boolean => isRefusedWith(error, 403, 404);

const NOT_LOADED = 'Could not load conversations. Check your connection and try again.';
const NO_MORE_LOADED = 'Could not load more conversations. Pull to retry.';

/** `acknowledge` hears of every message that the server has. */
export function createLoading(
  { get, set, isCurrent }: MessageAccess,
  book: MessageBook,
  acknowledge: (messages: readonly MessageRecord[]) => void,
): MessageLoading {
  const loads = createSharedLoads();
  /** The server has told what the device keeps, or something newer. */
  let isCounted = false;
  /** The device had the recovery vault open when it was last asked. */
  let hadVault = true;
  book.onOpened(loads.forget);

  // The server's order is kept. If reading one conversation rejects, the whole page fails.
  const readPage = (answer: unknown) => Promise.all(extractResults(answer).map(book.readConversation));

  /** What has come by itself while a page of the list was on its way, unless that says more. */
  const newerThan = (page: readonly ConversationRecord[]): readonly ConversationRecord[] => {
    const lastAt = ({ lastMessage }: ConversationRecord) => timeOf(lastMessage?.createdAt);
    // A held conversation must have been marked during the load. It then wins if the page lacks it
    // or has no later last message: held at 10:05 against 10:04 on the page stays, and so does a
    // tie, but 10:03 gives way.
    return get().conversations.filter((held) => {
      const listed = page.find(({ id }) => id === held.id);
      return book.cameMeanwhile.has(held.id) && (!listed || lastAt(held) >= lastAt(listed));
    });
  };

  /** What was there when the app ran last, as long as the server hasn't told more. */
  const recallConversations = async (): Promise<void> => {
    const isKnown = () => get().conversationsLoadedOnce || get().conversationsRecalled;
    if (isKnown()) return;
    const kept = await keptConversations(book.viewerId());
    // Checked again because the server may have answered while the device was reading; its list
    // must not be mixed with an older one. Null means that nothing was kept, while an empty list
    // goes on and counts as recalled.
    if (!kept || isKnown()) return;
    set(({ conversations }) => ({
      // A message that has come since the start has brought its own along.
      conversations: conversations.reduce(upsertConversation, kept),
      conversationsRecalled: true,
    }));
  };
  const recallMessages = async (conversationId: string): Promise<void> => {
    // Asks for the key and not its value, because a loaded conversation has an entry even when no
    // further page follows.
    const isLoaded = () => conversationId in get().messagesNextPage;
    if (isLoaded()) return;
    const kept = await keptMessages(book.viewerId(), conversationId);
    if (kept.length > 0 && !isLoaded()) book.recall(conversationId, kept);
  };

  const loadConversations = async (): Promise<boolean> => {
    if (!isCurrent()) return false;
    set({ conversationsLoading: true, conversationsRefreshing: true, conversationsError: null });
    // Emptied before the request starts, so that the marks found when the answer arrives belong to
    // the time of this load.
    book.cameMeanwhile.clear();
    // Not awaited here, so the device doesn't hold up the request.
    const recalled = recallConversations();
    try {
      const { data } = await client.get(CONVERSATIONS);
      const page = await readPage(data);
      set((store) => {
        // Until the server has answered once, the held list is only recalled or pieced together
        // from live messages. It isn't merged, so conversations that the server no longer lists
        // disappear; newerThan brings back those that came during the load.
        const held = store.conversationsLoadedOnce ? store.conversations : [];
        // If conversations from later pages stay below the new page, the stored address still
        // continues after them and is kept. Otherwise paging starts again from this answer.
        const { conversations, keepsBelow } = mergeConversationPage(held, page);
        return {
          conversations: newerThan(page).reduce(upsertConversation, conversations),
          conversationsNextPage: keepsBelow ? store.conversationsNextPage : extractNext(data),
          conversationsFailedMore: keepsBelow && store.conversationsFailedMore,
          conversationsError: null,
          conversationsLoadedOnce: true,
        };
      });
      if (isCurrent()) void get().loadUnreadCount();
      return true;
    } catch (error) {
      logFailure('Failed to load conversations', error);
      // Lets the kept list arrive first, so that the error isn't set while the device is still
      // reading.
      await recalled;
      set({ conversationsError: NOT_LOADED });
      return false;
    } finally {
      set({ conversationsLoading: false, conversationsRefreshing: false });
    }
  };

  /** With the vault come the messages from before this device: where some stayed closed, all pages are loaded again. */
  const noteVault = async (): Promise<void> => {
    // If the question itself fails, the last answer stands, so a failure is never taken for a
    // vault that opened or closed.
    const hasVault = await messageE2eeCoordinator.hasOpenMessageRecovery(book.viewerId()).catch(() => hadVault);
    // Only a change from closed to open counts. As hadVault begins as true, a vault that is open
    // at the first question causes no reload.
    const isNew = hasVault && !hadVault;
    hadVault = hasVault;
    if (!isNew) return;
    set(({ messagesByConversation, messagesNextPage }) => {
      // Dropping the entry makes the conversation count as not loaded: the next loadMessages can't
      // join its page to the held messages and begins paging anew, which reads the closed ones
      // again.
      const isWhole = (id: string) => !messagesByConversation[id]?.some(({ isClosed }) => isClosed);
      return { messagesNextPage: Object.fromEntries(Object.entries(messagesNextPage).filter(([id]) => isWhole(id))) };
    });
  };

  /** The newest page. In the conversation on screen, older ones that it joins stay. */
  const loadMessages = async (conversationId: string): Promise<boolean> => {
    if (!isCurrent()) return false;
    const note = (isLoading: boolean, failure: LoadFailure | undefined) =>
      set(({ messagesFailed, messagesLoading }) => ({
        messagesLoading: { ...messagesLoading, [conversationId]: isLoading },
        messagesFailed: { ...messagesFailed, [conversationId]: failure },
      }));
    // The earlier failure stays noted while loading and is replaced only by the outcome.
    note(true, get().messagesFailed[conversationId]);
    const recalled = recallMessages(conversationId);
    try {
      // Must come before the check for loaded pages below, since it may remove the very entry that
      // the check looks for.
      await noteVault();
      const { data } = await client.get(`${pathOf(conversationId)}messages/`);
      // Turned round so that the newest message is last, as the store holds them and as `newest`
      // below expects.
      const events = await book.read(extractResults(data).reverse());
      if (!isCurrent()) return false;

      // Control events are left out of the ids but still go to the book with the others.
      const onPage = events.flatMap((event) => (event.type === 'message' ? [event.message] : []));
      const ids = new Set(onPage.map(({ id }) => id));
      const newest = timeOf(onPage.at(-1)?.createdAt);
      const held = get().messagesByConversation[conversationId] ?? [];
      const isOnScreen = get().activeConversationId === conversationId;
      // The socket may have brought a message before any page was loaded: then nobody knows yet what lies before it.
      const hasPages = conversationId in get().messagesNextPage;
      // Older messages may stay only if no gap can lie between them and the page. Held 1 to 60 and
      // a page of 41 to 80 share messages, so all stay; with a page of 90 to 129, what lies
      // between is unknown and the older ones go. A page without any message gives no sign of a
      // gap.
      const joins = isOnScreen && hasPages && held.length > 0 && (ids.size === 0 || held.some(({ id }) => ids.has(id)));
      // What survives when the page doesn't join: messages not yet sent, those on the page and
      // those newer than it. If the page ends at 10:00, a live message of 10:01 stays, and one of
      // 9:00 that isn't on the page goes.
      const staysAnyway = ({ createdAt, deliveryStatus, id }: MessageRecord) =>
        deliveryStatus !== 'sent' || timeOf(createdAt) > newest || ids.has(id);
      acknowledge(book.add(conversationId, events, (all) => (joins ? all : all.filter(staysAnyway))));
      // When the page joins, the stored address still leads on from the oldest held messages; the
      // new one would fetch pages that are already there.
      set(({ messagesByConversation, messagesNextPage }) => ({
        // An empty conversation has been loaded as well.
        messagesByConversation: { [conversationId]: [], ...messagesByConversation },
        messagesNextPage: joins ? messagesNextPage : { ...messagesNextPage, [conversationId]: extractNext(data) },
      }));
      // A page of control events alone would leave the screen empty, so older pages follow until
      // one brings a message. A failure there is logged by loadMoreMessages and doesn't undo this
      // load.
      if (ids.size === 0 && !joins) await loadMoreMessages(conversationId);
      note(false, undefined);
      return true;
    } catch (error) {
      logFailure('Failed to load messages', error);
      await recalled;
      note(false, isGone(error) ? 'gone' : 'lost');
      return false;
    }
  };

  const loadMoreMessages = async (conversationId: string): Promise<void> => {
    const address = get().messagesNextPage[conversationId];
    // Nothing to do before the newest page has been loaded or after the oldest; this also ends the
    // calls that the method makes to itself.
    if (!address) return;
    try {
      const { data } = await client.get(address);
      const events = await book.read(extractResults(data).reverse());
      // The list has begun anew meanwhile: this page would leave a gap.
      if (!isCurrent() || get().messagesNextPage[conversationId] !== address) return;
      const added = book.add(conversationId, events);
      acknowledge(added);
      set(({ messagesNextPage }) => ({
        messagesNextPage: { ...messagesNextPage, [conversationId]: extractNext(data) },
      }));
      // A page of nothing but reactions shows nothing new to whoever scrolls.
      if (added.length === 0) await loadMoreMessages(conversationId);
    } catch (error) {
      // The address is moved on only after success, so the next call asks for the same page again.
      logFailure('Failed to load more messages', error);
    }
  };

  return {
    loadConversations: (options) => loads.run('conversations', loadConversations, options),

    loadMoreConversations: () =>
      loadNextPage({
        list() {
          const { conversations, conversationsNextPage, conversationsLoadingMore, conversationsFailedMore } = get();
          return {
            items: conversations,
            next: conversationsNextPage,
            isLoadingMore: conversationsLoadingMore,
            hasFailedMore: conversationsFailedMore,
          };
        },
        show({ isLoadingMore, hasFailedMore }) {
          set({ conversationsLoadingMore: isLoadingMore, conversationsFailedMore: hasFailedMore });
          // Set only on failure, so an ordinary change of the loading state leaves an existing
          // error as it is.
          if (hasFailedMore) set({ conversationsError: NO_MORE_LOADED });
        },
        async load(address) {
          const { data } = await client.get(address);
          const page = await readPage(data);
          set(({ conversations, conversationsNextPage }) => {
            // The list was loaded anew while this page was on its way, so the page no longer fits
            // below it and is dropped.
            if (conversationsNextPage !== address) return {};
            // The held ones have heard of what happened since the page was cut.
            const added = page.filter(({ id }) => !conversations.some((held) => held.id === id));
            return { conversations: [...conversations, ...added], conversationsNextPage: extractNext(data) };
          });
        },
        failure: 'Failed to load more conversations',
      }),

    loadUnreadCount: async () => {
      try {
        const { error } = await readThrough<unknown>({
          key: cacheKeyForRequest(UNREAD_COUNT),
          ttlMs: CACHE_TTL.day,
          isKnown: isCounted,
          fetcher: async () => (await client.get(UNREAD_COUNT)).data,
          onData: (answer, { fromCache }) => {
            // An answer from the cache doesn't count as the server's word, and once the server has
            // spoken this never goes back to false.
            isCounted ||= !fromCache;
            set({ unreadCount: read(answer).number('count') });
          },
        });
        // An error handed back is thrown here, so that it ends in the same log as one thrown by
        // the call. The count in the store stays as it was.
        if (error) throw error;
      } catch (error) {
        logFailure('Failed to load message unread count', error);
      }
    },

    searchUsers: async (query) => {
      const { data } = await client.get('/api/users/search/', { params: { q: query } });
      // Entries that can't be read as a user are dropped: three results with one unreadable give
      // two users. A failed request rejects to the caller.
      return extractResults(data).flatMap((user) => normalizeUser(user) ?? []);
    },

    startConversation: async (who) => {
      const { data } = await persist(() => client.post(`${CONVERSATIONS}start/`, who));
      const conversation = await book.readConversation(data);
      // Marks it for a list load that is already on its way: its page may have been cut before
      // this conversation existed, and would otherwise remove it.
      book.cameMeanwhile.add(conversation.id);
      // The server may answer with a conversation that is already held, so the old copy is taken
      // out before the new one goes on top.
      set(({ conversations }) => ({
        conversations: [conversation, ...conversations.filter(({ id }) => id !== conversation.id)],
      }));
      return conversation;
    },

    // The key holds the conversation's id, so loads of different conversations are not taken for
    // the same one.
    loadMessages: (conversationId, options) =>
      loads.run(`messages:${conversationId}`, () => loadMessages(conversationId), options),
    loadMoreMessages,

    setActiveConversation: (activeConversationId) => set({ activeConversationId }),
  };
}
