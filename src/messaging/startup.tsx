/*
 * Connects messaging to the app's shell when it is imported: it adds the unread badge, the active
 * conversation, two companions, a banner and the caches to be cleared. Registration happens once,
 * as a side effect of loading the module, while most callbacks read the message store only when
 * called.
 */
import { registerViewerCache } from '@/core/session/viewerCaches';
import { banners, companions, conversations, tabBadges, type CompanionProps } from '@/shell/registry';

import { forgetKeptDrafts } from './conversation/keptDraft';
import { DeviceLinkReviewBanner } from './deviceLinks/widgets/DeviceLinkReviewBanner';
import { dropOpenedCopies } from './outbox/files';
import { forgetNotifications } from './push/messageNotifications';
import { dropPushToken } from './push/registration';
import { usePushNotifications } from './push/usePushNotifications';
import { useMessageRealtime } from './realtime/useMessageRealtime';
import { useMessageStore } from './store';

tabBadges.add({
  tab: 'messages',
  useCount: () => useMessageStore((store) => store.unreadCount),
  refresh: () => useMessageStore.getState().loadUnreadCount(),
});

// Both read the store at the moment of the call, so they follow the conversation that is open
// then.
conversations.add({
  activeId: () => useMessageStore.getState().activeConversationId,
  markRead: (id) => void useMessageStore.getState().readNewest(id),
});

// Companions draw nothing. They are components so that the hook inside can follow the session for
// as long as they are mounted.
companions.add(function MessageRealtime(session: CompanionProps) {
  useMessageRealtime(session);
  return null;
});
companions.add(function PushNotifications(props: CompanionProps) {
  usePushNotifications(props);
  return null;
});
// The next person on this device is shown nothing of the former one's.
registerViewerCache(forgetNotifications);
registerViewerCache(dropPushToken);
registerViewerCache(dropOpenedCopies);
registerViewerCache(forgetKeptDrafts);

banners.add({ place: 'above', Banner: DeviceLinkReviewBanner });
