/*
 * Puts a conversation together: header, messages, typing bubble, composer and, on demand, the
 * safety code card. It starts reading and draft keeping as effects that last as long as the
 * conversation and the signed-in user stay the same. Problems from reading, encryption and sending
 * meet in one piece of state, which the composer receives. If the conversation turns out not to be
 * available to this account, a locked notice replaces everything.
 */
import { useRef, useEffect, useState } from 'react';
import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import type { ChatListHandle } from '@/shell/lists/ChatList.types';
import { space } from '@/shell/theme';
import { useSession } from '@/shell/useSession';
import { AboveKeyboard } from '@/shell/widgets/fields/AboveKeyboard';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { useMessageStore } from '../../store';
import { useIsOtherTyping } from '../../useIsOtherTyping';
import { keepDraft } from '../keptDraft';
import { startReading } from '../reading';
import { createTypingSignals } from '../typingSignals';
import { useConversationFocus } from '../useConversationFocus';
import { useEncryptionInfo } from '../useEncryptionInfo';
import { useOther } from '../useOther';
import { useViewerRef } from '../useViewerRef';
import { Composer } from './Composer';
import { ConversationHeader, isEncrypted } from './ConversationHeader';
import { MessageList } from './MessageList';
import { SafetyCodeCard } from './SafetyCodeCard';
import { TypingIndicatorBubble } from './TypingIndicatorBubble';

interface OpenConversationProps {
  /** Another one needs another `key`. */
  conversationId: string;
  onBack(): void;
}

/** A conversation that this device may read. */
export function OpenConversation({ conversationId, onBack }: OpenConversationProps) {
  // Undefined while the list holds no such conversation; the hooks and widgets below take that and
  // draw without it.
  const conversation = useMessageStore(({ conversations }) => conversations.find(({ id }) => id === conversationId));
  const viewer = useViewerRef(conversation);
  const other = useOther(conversationId, viewer?.id);
  // One text for several sources: whichever reports last replaces what stood there.
  const [problem, setProblem] = useState('');
  // Made once per mount, with the id of the first draw. A new `conversationId` without a new `key`
  // would go on signalling typing to the old conversation.
  const [typing] = useState(() => createTypingSignals(conversationId));
  useConversationFocus(conversationId, typing.stop);
  // Reading doesn't wait for the viewer's profile, only writing does.
  const { viewerUserId } = useSession();
  // What `startReading` returns is the effect's cleanup, so reading ends before it starts for
  // another id or user, and at unmount.
  useEffect(
    () => (viewerUserId ? startReading(conversationId, viewerUserId, setProblem) : undefined),
    [conversationId, viewerUserId],
  );
  useEffect(() => (viewerUserId ? keepDraft(conversationId, viewerUserId) : undefined), [conversationId, viewerUserId]);
  const encryption = useEncryptionInfo(conversationId, isEncrypted(conversation), viewer?.id, setProblem);
  const [isSafetyOpen, setIsSafetyOpen] = useState(false);
  const isTyping = useIsOtherTyping(conversationId);
  // Yields a boolean, not the list, so the value stays the same while the list grows from 1
  // message to 50.
  const hasMessages = useMessageStore(
    ({ messagesByConversation }) => (messagesByConversation[conversationId]?.length ?? 0) > 0,
  );
  // Asks whether the key is there, not what it holds: a conversation with an entry in
  // `messagesNextPage` stays on screen even if a later request fails with "gone".
  const isGone = useMessageStore(
    ({ messagesFailed, messagesNextPage }) =>
      messagesFailed[conversationId] === 'gone' && !(conversationId in messagesNextPage),
  );
  // Shared by the list, which fills it, and the composer, which scrolls through it after sending.
  // Until the list is mounted, scrolling does nothing.
  const list = useRef<ChatListHandle>(null);
  const scrollToNewest = () => list.current?.scrollToNewest();

  // Has to stay below all hooks, since React needs the same ones in the same order on each draw.
  if (isGone) {
    return (
      <>
        <ScreenHeader title="Messages" onBack={onBack} />
        <View style={styles.gone}>
          <EmptyState
            icon="message-outline"
            isLocked
            title="This conversation isn't yours"
            message="It belongs to another account, or is no longer there."
            actions={[{ label: 'Open messages', onPress: () => router.replace('/messages') }]}
          />
        </View>
      </>
    );
  }
  return (
    <AboveKeyboard style={styles.area}>
      <ConversationHeader
        conversation={conversation}
        other={other}
        isTyping={isTyping}
        devicesChanged={encryption.info?.devicesChanged ?? false}
        onBack={onBack}
        onOpenSafety={() => {
          // Each opening asks anew, so the card doesn't rest on an answer from when the
          // conversation was opened.
          setIsSafetyOpen(true);
          void encryption.load();
        }}
      />
      <MessageList
        conversationId={conversationId}
        conversation={conversation}
        list={list}
        onScrollToNewest={scrollToNewest}
      />
      <View style={styles.typing}>{isTyping && hasMessages && <TypingIndicatorBubble />}</View>
      <Composer
        conversationId={conversationId}
        viewer={viewer}
        typing={typing}
        problem={problem}
        onProblem={setProblem}
        onSent={scrollToNewest}
      />
      {isSafetyOpen && (
        <SafetyCodeCard encryption={encryption} username={other?.username} onClose={() => setIsSafetyOpen(false)} />
      )}
    </AboveKeyboard>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1 },
  gone: { flex: 1, justifyContent: 'center' },
  // Always there, so that the messages don't move when somebody begins to type.
  typing: { justifyContent: 'center', height: 32, paddingHorizontal: space.l, pointerEvents: 'none' },
});
