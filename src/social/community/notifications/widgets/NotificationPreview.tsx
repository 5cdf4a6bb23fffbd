/*
 * Shows the first few notifications with the unread count and a button to the full list. It draws
 * from the same store as the full screen, so a mark made in either place shows in both. Loading
 * starts when it is shown and asks for a short page only; what the full screen had loaded stays in
 * the store, which is why the items are cut to `PREVIEW_SIZE` here.
 */
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { AppText } from '@/shell/widgets/AppText';
import { Badge } from '@/shell/widgets/signs/Badge';
import { Button } from '@/shell/widgets/Button';

import { PREVIEW_SIZE, useNotificationStore } from '../store';
import { useOpenNotification } from '../useOpenNotification';
import { NotificationRow } from './NotificationRow';
import { NotificationSkeleton } from './NotificationSkeleton';

const LIST_PATH = '/notifications';

/** The newest notifications beside other things, and the way to all of them. */
export function NotificationPreview() {
  const router = useRouter();
  const { items, unreadCount, isKnown, loading, loadPreview } = useNotificationStore();
  // A notification that leads nowhere by itself opens the full list instead.
  const open = useOpenNotification(LIST_PATH);
  useLoadWhenShown(loadPreview);

  return (
    <View>
      <View style={styles.head}>
        <AppText type="head" role="heading" aria-level={2}>
          Notifications
        </AppText>
        <Badge count={unreadCount} color="bad" />
        <View style={styles.end}>
          <Button kind="text" size="small" label="View all" onPress={() => router.push(LIST_PATH)} />
        </View>
      </View>
      {items.slice(0, PREVIEW_SIZE).map((notification) => (
        <NotificationRow key={notification.id} compact notification={notification} onPress={open} />
      ))}
      {items.length === 0 && <Nothing isKnown={isKnown} isLoading={loading} expected={unreadCount} />}
    </View>
  );
}

interface NothingProps {
  isKnown: boolean;
  isLoading: boolean;
  /** At least so many will come. */
  expected: number;
}

/**
 * Stands in for the rows while there are none. The unread count may be known before the items are,
 * so it sets the number of skeleton rows: 0 gives 1, 3 gives 3 and 12 gives 5.
 */
function Nothing({ isKnown, isLoading, expected }: NothingProps) {
  // With room for five, all that lies below would jump up in front of somebody new.
  const rows = Math.min(PREVIEW_SIZE, Math.max(1, expected));
  // Once an answer is known to be empty, a reload keeps the text instead of flashing the skeleton.
  if (isLoading && !isKnown) return <NotificationSkeleton rows={rows} />;
  return (
    <AppText color="muted" style={styles.none}>
      {isKnown ? 'No notifications yet' : "Notifications can't be loaded"}
    </AppText>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s, paddingLeft: space.s },
  end: { flex: 1, alignItems: 'flex-end' },
  none: { padding: space.s },
});
