import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useIsOnline } from '@/core/connectivity';
import { usePendingActionCount } from '@/core/queue/state';

import { color, radius, space } from './theme';
import { AppText } from './widgets/AppText';
import { useInsets } from './widgets/useInsets';

const OFFLINE = "You're offline — your posts, likes and comments will send when you reconnect";

/** What is sent sooner isn't worth moving the whole screen for. */
const PATIENCE_MS = 700;

/** Stands above every screen while the device is offline, or while something waits to be sent. */
export function OfflineBanner() {
  const isOnline = useIsOnline();
  const count = usePendingActionCount();
  const { top } = useInsets();
  const isSending = count > 0;
  const [wasShown, setWasShown] = useState(false);
  const isShown = !isOnline || (isSending && wasShown);
  if (isShown !== wasShown) setWasShown(isShown);
  useEffect(() => {
    if (!isSending) return;
    const timer = setTimeout(() => setWasShown(true), PATIENCE_MS);
    return () => clearTimeout(timer);
  }, [isSending]);

  if (!isShown) return null;
  return (
    <View
      role="status"
      style={[styles.bar, isOnline ? styles.syncing : styles.offline, { paddingTop: top + ABOVE_TEXT }]}
    >
      <View style={[styles.dot, isOnline ? styles.syncingDot : styles.offlineDot]} />
      <AppText type="caption" numberOfLines={1} style={styles.text}>
        {isOnline ? `Syncing ${count} change${count === 1 ? '' : 's'}…` : OFFLINE}
      </AppText>
    </View>
  );
}

const ABOVE_TEXT = 5;

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    paddingHorizontal: space.l,
    paddingBottom: 6,
  },
  offline: { backgroundColor: color.warnGround },
  syncing: { backgroundColor: color.syncGround },
  dot: { width: 7, height: 7, borderRadius: radius.pill },
  offlineDot: { backgroundColor: color.warn },
  syncingDot: { backgroundColor: color.accent },
  text: { flexShrink: 1, fontWeight: '600' },
});
