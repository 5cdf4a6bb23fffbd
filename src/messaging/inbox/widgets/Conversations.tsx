/*
 * Puts the inbox header with its search field above either the conversation list or, once there is
 * a query, the chats and people found. Both lead to `open`, which pushes the conversation's
 * screen; choosing a person starts a conversation in the store first and then goes the same way.
 * Composing has no screen of its own: it focuses the search field.
 */
import { useRef, useState } from 'react';
import { Keyboard, type TextInput } from 'react-native';
import { router } from 'expo-router';

import { useHandler } from '@/shell/useHandler';
import { useWork } from '@/shell/useWork';
import { IconButton } from '@/shell/widgets/IconButton';
import { SearchField } from '@/shell/widgets/fields/SearchField';

import type { ConversationRecord, MessageUserRef } from '../../messages/records';
import { useMessageStore } from '../../store';
import { useIsHere } from '../../useIsHere';
import { useInboxSearch } from '../useInboxSearch';
import { ConversationList } from './ConversationList';
import { FoundChats } from './FoundChats';
import { InboxHeader, type InboxHeaderProps } from './InboxHeader';

/** The conversations themselves, once this device may read them, and the search that begins new ones. */
export function Conversations({ onBack }: InboxHeaderProps) {
  const field = useRef<TextInput>(null);
  const { text, onType, isSearching, ...search } = useInboxSearch();
  const { isBusy, run } = useWork({ alert: 'Conversation not started' });
  // Isn't cleared after a start, so it means something only together with `isBusy`; that is why
  // `startingId` is null otherwise.
  const [chosenId, setChosenId] = useState<number | null>(null);
  const isHere = useIsHere();

  const open = useHandler(({ id }: Pick<ConversationRecord, 'id'>) => {
    Keyboard.dismiss();
    router.push({ pathname: '/messages/[id]', params: { id } });
  });
  const start = useHandler(({ id: userId }: MessageUserRef) => {
    // While one start is under way, another press leaves the spinner with the person chosen first.
    if (!isBusy) setChosenId(userId);
    void run(async () => {
      // If this throws, the search text stays and no screen opens.
      const conversation = await useMessageStore.getState().startConversation({ userId });
      // The conversation exists by now either way; this just keeps a late answer from clearing the
      // search and pushing a screen.
      if (!isHere()) return;
      onType('');
      open(conversation);
    });
  });
  const focusSearch = () => field.current?.focus();

  return (
    <>
      <InboxHeader
        onBack={onBack}
        compose={<IconButton round icon="pencil-outline" label="New message" onPress={focusSearch} />}
      >
        <SearchField ref={field} label="Search chats or people" {...{ text, onType, isSearching }} />
      </InboxHeader>
      {search.query ? (
        <FoundChats
          {...search}
          isSearching={isSearching}
          startingId={isBusy ? chosenId : null}
          onOpen={open}
          onStart={start}
        />
      ) : (
        <ConversationList onOpen={open} onCompose={focusSearch} />
      )}
    </>
  );
}
