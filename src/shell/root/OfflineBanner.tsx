import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useIsOnline } from '@/core/connectivity';
import { countOf } from '@/core/format';
import { usePendingActionCount, useSocialOutbox } from '@/core/queue/state';
import { useUnkept } from '@/core/unkept';
import { sqlite } from '@/native/sqlite';

import { color, radius, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { useInsets } from '../widgets/look/useInsets';

const OFFLINE = "You're offline — your posts, likes and comments will send when you reconnect";
const FULL = 'Phone full — keep the app open until all is sent';
const KEEPS_NOTHING = 'This window saves nothing — keep it open until all is sent';

/** What is stored after all within a moment isn't worth moving the whole screen for. */
const FULL_AFTER_MS = 700;
/** Nobody has to hear of what is sent sooner. */
const SYNCING_AFTER_MS = 3_000;

/** Stands above every screen while the device is offline or full. */
export function OfflineBanner() {
  const isOnline = useIsOnline();
  const isKept = useIsKept();
  const isUnkept = useHasLasted(!isKept, FULL_AFTER_MS);
  const [keepsNothing, setKeepsNothing] = useState(false);
  useEffect(() => {
    if (!isKept) void sqlite.canKeep().then((canKeep) => canKeep || setKeepsNothing(true));
  }, [isKept]);
  const { top } = useInsets();
  if (isOnline && !isUnkept) return null;
  return (
    <View role="status" accessibilityLiveRegion="polite" style={[styles.line, styles.bar, { paddingTop: top + 5 }]}>
      <View style={[styles.dot, { backgroundColor: color.warn }]} />
      <Text>{isKept ? OFFLINE : keepsNothing ? KEEPS_NOTHING : FULL}</Text>
    </View>
  );
}

/**
 * Hangs from the screen's upper edge while the server keeps something waiting, above where titles begin. Nothing moves
 * for it, and nothing beneath it is out of reach.
 */
export function SyncingTag() {
  const count = usePendingActionCount();
  const isSlow = useHasLasted(count > 0, SYNCING_AFTER_MS);
  const isOnline = useIsOnline();
  const isKept = useIsKept();
  const { top } = useInsets();
  if (!isSlow || !isOnline || !isKept) return null;
  return (
    <View style={styles.edge}>
      <View role="status" accessibilityLiveRegion="polite" style={[styles.line, styles.tag, { paddingTop: top }]}>
        <View style={[styles.dot, { backgroundColor: color.accent }]} />
        <Text>{`Syncing ${countOf(count, 'change')}…`}</Text>
      </View>
    </View>
  );
}

/** Whether all that waits for the server would outlast the app. */
function useIsKept(): boolean {
  const isQueueKept = useSocialOutbox((store) => store.isKept);
  const isRestKept = useUnkept(({ subjects }) => subjects.length === 0);
  return isQueueKept && isRestKept;
}

function useHasLasted(isSo: boolean, ms: number): boolean {
  const [hasLasted, setHasLasted] = useState(false);
  useEffect(() => {
    if (!isSo) return;
    const timer = setTimeout(() => setHasLasted(true), ms);
    return () => {
      clearTimeout(timer);
      setHasLasted(false);
    };
  }, [isSo, ms]);
  return isSo && hasLasted;
}

const Text = ({ children }: { children: string }) => (
  <AppText type="caption" align="center" style={styles.text}>
    {children}
  </AppText>
);

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.s },
  bar: { paddingHorizontal: space.l, paddingBottom: 6, backgroundColor: color.warnGround },
  edge: { position: 'absolute', top: 0, left: 0, right: 0, alignItems: 'center', pointerEvents: 'none' },
  tag: {
    paddingHorizontal: space.m,
    paddingBottom: 2,
    borderBottomLeftRadius: radius.inner,
    borderBottomRightRadius: radius.inner,
    backgroundColor: color.syncGround,
  },
  dot: { width: 7, height: 7, borderRadius: radius.pill },
  text: { flexShrink: 1, fontWeight: '600' },
});
