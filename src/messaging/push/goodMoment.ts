import type { MessageRecord } from '../messages/records';
import { useMessageStore } from '../store';
import { usePushPreferenceStore } from './preferences';

const JUST_NOW_MS = 2_000;

const isJustWritten = (message: MessageRecord | undefined) =>
  message !== undefined &&
  message.deliveryStatus !== 'sent' &&
  Date.now() - Date.parse(message.createdAt) < JUST_NOW_MS;

/**
 * Calls `found` when somebody would understand the question whether notifications may be shown: they have just written a
 * message, whose answer they want to hear of, or switched a kind of push on. Gives a function that ends it.
 */
export function watchForGoodMoment(found: () => void): () => void {
  const stops = [
    useMessageStore.subscribe(({ activeConversationId: id, messagesByConversation }, before) => {
      if (id === null || messagesByConversation[id] === before.messagesByConversation[id]) return;
      if (isJustWritten(messagesByConversation[id]?.at(-1))) found();
    }),
    usePushPreferenceStore.subscribe((preferences, before) => {
      const { saving } = preferences;
      if (saving && preferences[saving] && !before[saving]) found();
    }),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}
