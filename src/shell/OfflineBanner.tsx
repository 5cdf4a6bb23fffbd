/*
 * Tells in one line above the app that the device is offline, that something can't be stored, or
 * that changes are being sent. Being offline shows at once; the other two have to last a moment
 * first. Once the banner stands, it stays until the device is online and nothing is pending.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useIsOnline } from '@/core/connectivity';
import { usePendingActionCount, useSocialOutbox } from '@/core/queue/state';
import { useUnkept } from '@/core/unkept';

import { color, radius, space } from './theme';
import { AppText } from './widgets/AppText';
import { useInsets } from './widgets/look/useInsets';

const OFFLINE = "You're offline — your posts, likes and comments will send when you reconnect";
const FULL = 'Phone full — keep the app open until all is sent';

/** What is sent sooner isn't worth moving the whole screen for. */
const PATIENCE_MS = 700;

/** Stands above every screen while the device is offline or full, or while something waits to be sent. */
export function OfflineBanner() {
  const isOnline = useIsOnline();
  const count = usePendingActionCount();
  const isQueueKept = useSocialOutbox((store) => store.isKept);
  const isRestKept = useUnkept(({ subjects }) => subjects.length === 0);
  // Two sources count: the queue of social actions, and whatever else has reported that it
  // couldn't be kept.
  const isKept = isQueueKept && isRestKept;
  const { top } = useInsets();
  const [wasShown, setWasShown] = useState(false);
  const isPending = count > 0 || !isKept;
  // `wasShown` carries the banner over from one reason to the next. Offline with 3 changes waiting
  // sets it, so after reconnecting the banner stays and counts them down without a gap.
  const isShown = !isOnline || (isPending && wasShown);
  // Set while rendering, so React renders again before anything shows; the comparison keeps this
  // from looping. Going back to false makes the next pending change wait its time again.
  if (isShown !== wasShown) setWasShown(isShown);
  // Depends on whether something is pending, not on how much, so a further change doesn't restart
  // the wait.
  useEffect(() => {
    if (!isPending) return;
    const timer = setTimeout(() => setWasShown(true), PATIENCE_MS);
    return () => clearTimeout(timer);
  }, [isPending]);

  if (!isShown) return null;
  // The colours turn to a warning for either trouble. In the text a full phone goes before being
  // offline, since closing the app would then lose something.
  const isCalm = isOnline && isKept;
  return (
    <View
      role="status"
      style={[styles.bar, isCalm ? styles.syncing : styles.offline, { paddingTop: top + ABOVE_TEXT }]}
    >
      <View style={[styles.dot, isCalm ? styles.syncingDot : styles.offlineDot]} />
      <AppText type="caption" numberOfLines={1} style={styles.text}>
        {!isKept ? FULL : isOnline ? `Syncing ${count} change${count === 1 ? '' : 's'}…` : OFFLINE}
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
