/*
 * Shows the viewer's notifications as a list that grows by pages, or an invitation to sign in. The
 * outer component looks only at the session and at whether something is unread; the inner one,
 * mounted only when logged in, starts the loading and draws from the store. So nothing is asked of
 * the server here for somebody who is signed out.
 */
import { StyleSheet, View } from 'react-native';
import { router } from 'expo-router';

import { useAuthStore } from '@/core/session/store';
import { goBack, SIGN_IN_PATH } from '@/shell/navigation';
import { GrowingList } from '@/shell/lists/GrowingList';
import { color, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { Button } from '@/shell/widgets/Button';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';
import { useNotificationStore } from '../store';
import { useOpenNotification } from '../useOpenNotification';
import { NotificationRow } from '../widgets/NotificationRow';
import { NotificationSkeleton } from '../widgets/NotificationSkeleton';

const toSignIn = { label: 'Log in', onPress: () => router.push(SIGN_IN_PATH) };

/** Everything that the server has told the viewer. */
export function NotificationsScreen() {
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  // Looks at the loaded items rather than at `unreadCount`, because `markAllRead` gathers its ids
  // from those same items. With unread ones only on pages not yet loaded, the button stays away.
  const hasUnread = useNotificationStore((store) => store.items.some(({ isRead }) => !isRead));
  const markAllRead = useNotificationStore((store) => store.markAllRead);
  return (
    <View style={styles.screen}>
      <ScreenHeader
        title="Notifications"
        onBack={() => goBack('/workouts/live_feed')}
        actions={
          isLoggedIn &&
          hasUnread && <Button kind="text" size="small" label="Mark read" onPress={() => void markAllRead()} />
        }
      />
      {isLoggedIn ? (
        <Notifications />
      ) : (
        <View style={styles.middle}>
          <EmptyState icon="bell-outline" title="Sign in to view notifications" actions={[toSignIn]} />
        </View>
      )}
    </View>
  );
}

function Notifications() {
  // For an empty list `isKnown` is asked before `loading`: a reload of an empty list sets
  // `loading` again, and the message should not give way to the skeleton each time.
  // `loadNotifications` is wrapped in arrows below, since its first argument would be taken for
  // the page size.
  const { items, isKnown, loading, refreshing, loadingMore, hasFailedMore, loadNotifications, loadMore } =
    useNotificationStore();
  // Without a fallback: a tap on something that leads nowhere only marks it read.
  const open = useOpenNotification();
  useLoadWhenShown(loadNotifications);
  return (
    <GrowingList
      data={items}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <NotificationRow notification={item} onPress={open} />}
      onRefresh={() => loadNotifications()}
      refreshing={refreshing}
      onEndReached={() => void loadMore()}
      onEndReachedThreshold={0.4}
      isLoadingMore={loadingMore}
      hasFailedMore={hasFailedMore}
      ListEmptyComponent={
        isKnown ? (
          <EmptyState
            icon="bell-outline"
            title="No notifications yet"
            message="Likes and mentions will show up here."
          />
        ) : loading ? (
          <NotificationSkeleton rows={8} />
        ) : (
          <NotLoaded what="Your notifications" onRetry={() => void loadNotifications()} />
        )
      }
      contentContainerStyle={styles.list}
    />
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  middle: { flex: 1, justifyContent: 'center' },
  list: { paddingTop: space.m, paddingHorizontal: space.s },
});
