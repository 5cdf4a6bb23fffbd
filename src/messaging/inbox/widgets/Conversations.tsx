import { useRef, useState } from 'react';
import { Keyboard, type TextInput } from 'react-native';
import { router } from 'expo-router';

import { logFailure } from '@/core/logFailure';
import { useHandler } from '@/shell/useHandler';
import { IconButton } from '@/shell/widgets/IconButton';
import { SearchField } from '@/shell/widgets/SearchField';

import type { ConversationRecord, MessageUserRef } from '../../messages/records';
import { useMessageStore } from '../../store';
import { useInboxSearch } from '../useInboxSearch';
import { ConversationList } from './ConversationList';
import { FoundChats } from './FoundChats';
import { InboxHeader, type InboxHeaderProps } from './InboxHeader';

/** The conversations themselves, once this device may read them, and the search that begins new ones. */
export function Conversations({ onBack }: InboxHeaderProps) {
  const field = useRef<TextInput>(null);
  const { query, ...search } = useInboxSearch();
  const [startingId, setStartingId] = useState<number | null>(null);

  const open = useHandler(({ id }: Pick<ConversationRecord, 'id'>) => {
    Keyboard.dismiss();
    router.push({ pathname: '/messages/[id]', params: { id } });
  });
  const start = useHandler(async ({ id: userId }: MessageUserRef) => {
    if (startingId !== null) return;
    setStartingId(userId);
    try {
      const conversation = await useMessageStore.getState().startConversation({ userId });
      search.onType('');
      useMessageStore.getState().clearSearch();
      open(conversation);
    } catch (error) {
      logFailure('Failed to start a conversation', error);
    } finally {
      setStartingId(null);
    }
  });
  const focusSearch = () => field.current?.focus();

  return (
    <>
      <InboxHeader
        onBack={onBack}
        compose={<IconButton round icon="pencil-outline" label="New message" onPress={focusSearch} />}
      >
        <SearchField ref={field} label="Search chats or people" {...search} />
      </InboxHeader>
      {query ? (
        <FoundChats {...{ query, startingId }} isSearching={search.isSearching} onOpen={open} onStart={start} />
      ) : (
        <ConversationList onOpen={open} onCompose={focusSearch} />
      )}
    </>
  );
}
