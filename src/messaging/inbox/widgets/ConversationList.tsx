/*
 * Lists the conversations, loads more near the end, and chooses what stands in place of an empty
 * list. useInboxUpkeep loads whenever the list comes to show, and the function it returns also
 * serves pulling down and trying again. The rows and the loading flags are read from the message
 * store, so a load reports its outcome there and not through its promise.
 */
import { StyleSheet } from 'react-native';

import { GrowingList } from '@/shell/lists/GrowingList';
import { space } from '@/shell/theme';
import { EmptyState } from '@/shell/widgets/EmptyState';

import type { ConversationRecord } from '../../messages/records';
import { useMessageStore } from '../../store';
import { useInboxUpkeep } from '../useInboxUpkeep';
import { useConversations } from '../useConversations';
import { ConversationRow } from './ConversationRow';
import { InboxSkeleton } from './InboxSkeleton';

interface ConversationListProps {
  onOpen(conversation: ConversationRecord): void;
  /** Leads to whom the first message could go. */
  onCompose(): void;
}

export function ConversationList({ onOpen, onCompose }: ConversationListProps) {
  const load = useInboxUpkeep();
  const conversations = useConversations();
  const isLoadingMore = useMessageStore((store) => store.conversationsLoadingMore);
  const hasFailedMore = useMessageStore((store) => store.conversationsFailedMore);
  const loadMore = useMessageStore((store) => store.loadMoreConversations);
  return (
    <GrowingList
      data={conversations}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <ConversationRow conversation={item} onPress={onOpen} />}
      onRefresh={load}
      onEndReached={() => void loadMore()}
      onEndReachedThreshold={0.5}
      isLoadingMore={isLoadingMore}
      hasFailedMore={hasFailedMore}
      ListEmptyComponent={<NoConversations onRetry={() => void load()} onCompose={onCompose} />}
      contentContainerStyle={styles.list}
    />
  );
}

/**
 * Three outcomes, checked in order: a skeleton while the answer is open, the error with a retry,
 * and otherwise the invitation to write.
 */
function NoConversations({ onRetry, onCompose }: { onRetry(): void; onCompose(): void }) {
  const isLoading = useMessageStore((store) => store.conversationsLoading);
  const isKnown = useMessageStore((store) => store.conversationsLoadedOnce);
  const error = useMessageStore((store) => store.conversationsError);
  // There were none, as far as this device knows.
  const isRecalled = useMessageStore((store) => store.conversationsRecalled && !store.conversationsLoadedOnce);
  // Before the first load starts, nothing is loading, known or failed. That counts as waiting too,
  // or "No messages yet" would show before anybody had asked.
  if (!isRecalled && (isLoading || (!isKnown && !error))) return <InboxSkeleton />;
  // With a recalled empty list, a failed load still shows the invitation instead of the error.
  if (!isRecalled && error) {
    return (
      <EmptyState
        icon="cloud-off-outline"
        title="Conversations didn’t load"
        message={error}
        actions={[{ label: 'Try again', onPress: onRetry }]}
      />
    );
  }
  return (
    <EmptyState
      icon="message-outline"
      title="No messages yet"
      message="Start a private chat — search a friend by @username above."
      actions={[{ label: 'New message', onPress: onCompose }]}
    />
  );
}

const styles = StyleSheet.create({ list: { paddingTop: space.s } });
