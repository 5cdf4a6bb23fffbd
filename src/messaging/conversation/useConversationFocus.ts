import { useCallback, useRef } from 'react';
import { useFocusEffect } from 'expo-router';

import { lifecycle } from '@/native/lifecycle';

import { useMessageStore } from '../store';

const POLL_MS = 30_000;

/** What happens while a conversation is the one on screen. `onLeave` stays the same function. */
export function useConversationFocus(conversationId: string, onLeave: () => void): void {
  const wasLeft = useRef(false);
  useFocusEffect(
    useCallback(() => {
      const store = useMessageStore.getState;
      store().setActiveConversation(conversationId);
      void store().loadConversations();
      void store().flushOutbox();
      // What came while another screen lay over it: nobody has seen that, and a socket that was renewed has skipped some.
      if (wasLeft.current) void store().readNewest(conversationId);
      return () => {
        wasLeft.current = true;
        onLeave();
        // The next conversation may have come to the front before this one went.
        if (store().activeConversationId === conversationId) store().setActiveConversation(null);
      };
    }, [conversationId, onLeave]),
  );

  const isConnected = useMessageStore((store) => store.realtimeConnected);
  useFocusEffect(
    useCallback(() => {
      if (isConnected) return;
      const store = useMessageStore.getState;
      const timer = setInterval(() => {
        // Behind another app nobody reads; the socket makes up for it when this one is in front again.
        if (lifecycle.current() === 'active') void store().readNewest(conversationId);
      }, POLL_MS);
      return () => clearInterval(timer);
    }, [conversationId, isConnected]),
  );
}
