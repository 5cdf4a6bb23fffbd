/*
 * Shows the messages of one conversation, with their receipts, the menu of a message, a
 * full-screen photo and a button back to the newest. Messages and loading flags come from the
 * message store and are turned into rows, while what is open or active at the moment is state of
 * the list itself. Rows reach that state and the store through one actions object. Before the
 * first page is there, the newest message known from the conversation list can already fill a row,
 * so the list may be drawn before loading has ended.
 */
import { useCallback, useMemo, useState, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';

import { ChatList } from '@/shell/lists/ChatList';
import type { ChatListHandle } from '@/shell/lists/ChatList.types';
import { radius, shadow, size, space } from '@/shell/theme';
import { useIsOnline } from '@/core/connectivity';
import { useHandler } from '@/shell/useHandler';
import { useSession } from '@/shell/useSession';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { IconButton } from '@/shell/widgets/IconButton';
import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';
import { Spinner } from '@/shell/widgets/Spinner';

import { timeOf, upsertMessages } from '../../messages/order';
import type { ConversationRecord, MessageRecord } from '../../messages/records';
import { useMessageStore } from '../../store';
import { useDraftStore } from '../drafts';
import type { MessageRowActions } from '../rowActions';
import { keyOfRow, rowsOf, type Row } from '../rows';
import { useOlderMessages } from '../useOlderMessages';
import { ChatViewportAnchor } from './ChatViewportAnchor';
import { ImageViewerModal } from './ImageViewerModal';
import { MessageMenu } from './MessageMenu';
import { MessageRow } from './MessageRow';

interface MessageListProps {
  conversationId: string;
  conversation: ConversationRecord | undefined;
  /**
   * The parent owns this handle, so scrolling to the newest is done there, through
   * onScrollToNewest.
   */
  list: Ref<ChatListHandle>;
  onScrollToNewest(): void;
}

const empty = (
  <EmptyState icon="message-outline" title="No messages yet" message="Say hi or send an exercise screenshot." />
);

export function MessageList({ conversationId, conversation, list, onScrollToNewest }: MessageListProps) {
  const { viewerUserId } = useSession();
  // The key alone counts, whatever it holds, so a conversation without a further page is loaded
  // too.
  const isLoaded = useMessageStore((store) => conversationId in store.messagesNextPage);
  const rows = useRows(conversationId, conversation?.lastMessage, isLoaded);
  const hasFailed = useMessageStore((store) => store.messagesFailed[conversationId] !== undefined);
  const isLoading = useMessageStore((store) => store.messagesLoading[conversationId] ?? false);
  const isOnline = useIsOnline();
  const older = useOlderMessages(conversationId);
  const [isAway, setIsAway] = useState(false);
  // A single id, so showing the time of one message hides that of another.
  const [shownTimeId, setShownTimeId] = useState<string | null>(null);
  const [activeVoiceId, setActiveVoiceId] = useState<string | null>(null);
  const [image, setImage] = useState<string | null>(null);
  const [menuMessage, setMenuMessage] = useState<MessageRecord | null>(null);

  const reload = useHandler(() => void useMessageStore.getState().readNewest(conversationId));
  // Goes into the draft store, where the composer finds it, shows its preview and focuses the
  // field.
  const reply = useHandler((replyTo: MessageRecord) =>
    useDraftStore.getState().changeDraft(conversationId, { replyTo }),
  );
  // Kept between renders because renderItem depends on it; a new object each time would mean a new
  // renderItem each time.
  const actions = useMemo<MessageRowActions>(
    () => ({
      // With "m1" shown, "m1" again gives null and "m2" takes its place.
      toggleTime: (id) => setShownTimeId((shown) => (shown === id ? null : id)),
      openMenu: setMenuMessage,
      reply,
      retry: (clientMessageId) => useMessageStore.getState().retryMessage(clientMessageId),
      showImage: setImage,
      activateVoice: setActiveVoiceId,
      reload,
    }),
    [reload, reply],
  );

  // Taken out of the record, so that other changes to the conversation don't renew renderItem.
  const readAt = conversation?.otherLastReadAt;
  const renderItem = useCallback(
    ({ item: { message, previous, next } }: { item: Row }) => {
      const isOwn = message.sender?.id === viewerUserId;
      // A receipt stands under an own, sent message that nothing follows; an answer from the other
      // person takes it away.
      const isReceipt = isOwn && !next && message.deliveryStatus === 'sent';
      // Equal times count as seen: read at 10:05, a message of 10:05 is seen and one of 10:06 is
      // just sent.
      const isSeen = isReceipt && !!readAt && timeOf(readAt) >= timeOf(message.createdAt);
      // A row whose first attachment isn't a voice message gets null, so its props stay the same
      // when another voice message becomes active.
      return (
        <MessageRow
          message={message}
          previous={previous}
          next={next}
          isOwn={isOwn}
          receipt={isReceipt ? (isSeen ? 'seen' : 'sent') : undefined}
          isTimeShown={message.id === shownTimeId}
          activeVoiceId={message.attachments[0]?.type === 'voice' ? activeVoiceId : null}
          actions={actions}
        />
      );
    },
    [actions, activeVoiceId, readAt, shownTimeId, viewerUserId],
  );

  // Stands in for the list while there is no row at all. A retry sets isLoading and brings the
  // spinner back; a loaded conversation without messages goes on to the list and its empty state.
  if (rows.length === 0 && !isLoaded) {
    return (
      <View style={styles.middle}>
        {hasFailed && !isLoading ? <NotLoaded what="This conversation" onRetry={reload} /> : <Loading />}
      </View>
    );
  }
  // From here on an unloaded conversation has at least one row, which is why its failure speaks of
  // earlier messages. That failure shows offline too, while one after loading waits for reception.
  return (
    <View style={styles.area}>
      {/* Without reception the banner says so, and what is here can be read. */}
      {hasFailed && (isOnline || !isLoaded) && (
        <View role="alert" accessibilityLiveRegion="assertive" style={styles.failure}>
          <AppText type="small" color="soft" style={styles.reason}>
            {isLoaded ? "New messages can't be loaded." : "Earlier messages can't be loaded."}
          </AppText>
          <Button kind="quiet" size="small" label="Try again" busy={isLoading} onPress={reload} />
        </View>
      )}
      <ChatViewportAnchor style={styles.area}>
        <ChatList
          ref={list}
          data={rows}
          keyExtractor={keyOfRow}
          renderItem={renderItem}
          isLoadingMore={older.isLoading || (!isLoaded && !hasFailed)}
          onEndReached={older.loadOlder}
          onAwayChange={setIsAway}
          ListEmptyComponent={empty}
          style={styles.area}
        />
      </ChatViewportAnchor>
      {isAway && (
        <View style={styles.newest}>
          <IconButton round size={size.touch} icon="chevron-down" label="Scroll to latest" onPress={onScrollToNewest} />
        </View>
      )}
      <ImageViewerModal uri={image} onClose={() => setImage(null)} />
      {menuMessage && <Menu message={menuMessage} onReply={reply} onClose={() => setMenuMessage(null)} />}
    </View>
  );
}

const Loading = () => (
  <View role="progressbar" aria-label="Loading messages" style={styles.loading}>
    <Spinner />
  </View>
);

/** Until the messages are there, the newest one is known from the list of conversations. */
function useRows(conversationId: string, lastMessage: MessageRecord | null | undefined, isLoaded: boolean): Row[] {
  const held = useMessageStore((store) => store.messagesByConversation[conversationId]) ?? nothing;
  // With nothing held and "m9" as the last message this gives one row. Merging through
  // upsertMessages takes in what is held already; once the page is loaded, the store's messages
  // alone count.
  return useMemo(
    () => rowsOf(lastMessage && !isLoaded ? upsertMessages([lastMessage], held) : held),
    [held, isLoaded, lastMessage],
  );
}

/**
 * One shared array, as a new [] on each render would change the dependency above and build the
 * rows again.
 */
const nothing: readonly MessageRecord[] = [];

interface MenuProps {
  message: MessageRecord;
  onReply(message: MessageRecord): void;
  onClose(): void;
}

function Menu({ message, onReply, onClose }: MenuProps) {
  // Discard needs both a failed status and a client id; otherwise onDiscard is undefined and the
  // menu leaves the entry out.
  const { clientMessageId, deliveryStatus } = message;
  const { discardMessage, reactToMessage } = useMessageStore.getState();
  // Closes first, so the menu is on its way out even if the action throws.
  const closeAnd = (act: () => void) => () => {
    onClose();
    act();
  };
  return (
    <MessageMenu
      message={message}
      onReact={(emoji) => {
        // Doesn't wait for the answer; a reaction that fails later ends up in the console.
        onClose();
        reactToMessage(message, emoji).catch((error: unknown) =>
          console.warn('[messages] A reaction could not be sent.', error),
        );
      }}
      onReply={closeAnd(() => onReply(message))}
      onDiscard={
        deliveryStatus === 'failed' && clientMessageId ? closeAnd(() => discardMessage(clientMessageId)) : undefined
      }
      onClose={onClose}
    />
  );
}

const styles = StyleSheet.create({
  area: { flex: 1 },
  middle: { flex: 1, justifyContent: 'center' },
  loading: { alignItems: 'center' },
  failure: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingVertical: space.s,
    paddingHorizontal: space.l,
  },
  reason: { flex: 1 },
  newest: {
    position: 'absolute',
    right: space.m,
    bottom: space.s,
    borderRadius: radius.pill,
    boxShadow: shadow.floating,
  },
});
