/*
 * Shows what a query finds, conversations and people alike, as one list with headings. `findChats`
 * turns the query, the held conversations and the people found into tagged entries, and their
 * `kind` then chooses the row, the item type and the key. Pressing a conversation opens it,
 * pressing a person starts one; both are left to the parent.
 */
import { useMemo } from 'react';
import { StyleSheet } from 'react-native';

import { GrowingList } from '@/shell/lists/GrowingList';
import { space } from '@/shell/theme';
import { useSession } from '@/shell/useSession';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';

import type { ConversationRecord, MessageUserRef } from '../../messages/records';
import { findChats, type FoundChat } from '../findChats';
import { useConversations } from '../useConversations';
import { ConversationRow } from './ConversationRow';
import { NewChatRow } from './NewChatRow';

interface FoundChatsProps {
  query: string;
  people: readonly MessageUserRef[];
  isSearching: boolean;
  /**
   * Shows only where the list is empty and no search is running: then it offers a retry instead of
   * 'No matches'. With anything found, a failed search for people stays unmentioned here.
   */
  hasFailed: boolean;
  retry(): void;
  /** The person whose conversation is being started. */
  startingId: number | null;
  onOpen(conversation: ConversationRecord): void;
  onStart(person: MessageUserRef): void;
}

export function FoundChats(props: FoundChatsProps) {
  const { query, people, isSearching, hasFailed, startingId, retry, onOpen, onStart } = props;
  const conversations = useConversations();
  const { viewerUserId } = useSession();
  const found = useMemo(() => {
    // The search may return the viewer too, who is no partner for a new chat.
    const others = people.filter(({ id }) => id !== viewerUserId);
    return findChats(query, conversations, others);
  }, [query, conversations, people, viewerUserId]);

  const row = (chat: FoundChat) => {
    if (chat.kind === 'conversation') return <ConversationRow conversation={chat.conversation} onPress={onOpen} />;
    if (chat.kind === 'person') {
      return <NewChatRow person={chat.person} isStarting={chat.person.id === startingId} onPress={onStart} />;
    }
    return (
      <AppText type="over" color="muted" role="heading" aria-level={2} style={styles.heading}>
        {chat.title}
      </AppText>
    );
  };
  // `startingId` is no part of `found`, so `extraData` has to carry it, or the list would not know
  // that a row needs its spinner.
  return (
    <GrowingList
      data={found}
      extraData={startingId}
      keyExtractor={keyOf}
      getItemType={({ kind }) => kind}
      renderItem={({ item }) => row(item)}
      ListEmptyComponent={isSearching ? null : hasFailed ? <NotLoaded what="People" onRetry={retry} /> : nobody}
    />
  );
}

/**
 * The prefixes keep a person and a conversation with the same id apart. Headings use their bare
 * title, so no two may share one.
 */
function keyOf(chat: FoundChat): string {
  if (chat.kind === 'heading') return chat.title;
  return chat.kind === 'person' ? `person ${chat.person.id}` : `conversation ${chat.conversation.id}`;
}

/**
 * Needs nothing from props, so one element serves all renders.
 */
const nobody = <EmptyState icon="magnify" title="No matches" message="Try a different username." />;

const styles = StyleSheet.create({
  heading: { paddingTop: space.l, paddingBottom: space.xs, paddingHorizontal: space.l },
});
