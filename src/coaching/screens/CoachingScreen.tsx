/*
 * Puts the coach's and the client's side of coaching on one scrolling screen. Polling and pulling
 * down both run the same load, which fills the store; the sections then follow from the store's
 * profile, links and sessions. The list of clients needs a coach profile, and the preview of
 * sessions needs an active coach, so a person with both sees both.
 */
import { useMemo, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { FormScroller } from '@/shell/form/FormScroller';
import { RefreshControl } from '@/shell/gestures/RefreshControl';
import { goUp } from '@/shell/navigation';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { Toast } from '@/shell/widgets/layers/Toast';

import { CoachMode } from '../hub/CoachMode';
import { FindTrainer } from '../hub/FindTrainer';
import { MyClients } from '../hub/MyClients';
import { PendingRequests } from '../hub/PendingRequests';
import { SessionPreview } from '../hub/SessionPreview';
import { useCoachingStore } from '../store';
import { usePolling } from '../usePolling';
import { RefusedEdits } from '../widgets/RefusedEdits';

const PAUSE_MS = 30_000;
const NOTICE_MS = 2000;

/** None of these rejects: what was shown stays. */
function load(): Promise<unknown> {
  // All five requests start together, and the promise resolves when the last one is done.
  const store = useCoachingStore.getState();
  return Promise.all([
    store.loadMyCoachProfile(),
    store.loadClients(),
    store.loadMyCoaches(),
    store.loadMySessions(),
    store.loadCoachSessions(),
  ]);
}

/** Where coaches and clients find each other, and what they share. One person can be both. */
export function CoachingScreen() {
  const profile = useCoachingStore((store) => store.myCoachProfile);
  const links = useCoachingStore((store) => store.clients);
  // The selector gives a boolean, which stays equal when a new list of coaches leads to the same
  // answer.
  const hasCoach = useCoachingStore((store) => store.myCoaches.some(({ status }) => status === 'active'));
  const mySessions = useCoachingStore((store) => store.mySessions);
  // One list of links feeds two sections. A link that is neither pending nor active shows up in
  // neither. The filtered arrays stay the same objects until links itself changes.
  const requests = useMemo(() => links.filter(({ status }) => status === 'pending'), [links]);
  const clients = useMemo(() => links.filter(({ status }) => status === 'active'), [links]);
  // Null means that no toast is up; the toast sets it back when its 2000 ms are over.
  const [notice, setNotice] = useState<string | null>(null);
  const bottomSpace = useBottomSpace();
  // The search for a trainer is the last section, so scrolling to the end brings its answer into
  // view.
  const scroller = useRef<ScrollView>(null);
  usePolling(load, PAUSE_MS);

  return (
    <View style={styles.screen}>
      <ScreenHeader title="Coaching" onBack={() => goUp('/(tabs)/profile')} backLabel="Profile" />
      <FormScroller
        ref={scroller}
        refreshControl={<RefreshControl onRefresh={load} />}
        contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}
      >
        <AppText color="soft">
          Enable coach mode to manage clients, or search by @username to find your trainer.
        </AppText>
        <RefusedEdits />
        <CoachMode onNotice={setNotice} />
        <PendingRequests requests={requests} />
        {profile && <MyClients profile={profile} clients={clients} />}
        {hasCoach && <SessionPreview sessions={mySessions} />}
        <FindTrainer onAnswer={() => scroller.current?.scrollToEnd()} />
      </FormScroller>
      {notice !== null && <Toast text={notice} durationMs={NOTICE_MS} onEnd={() => setNotice(null)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: 20, paddingHorizontal: space.l, paddingTop: space.s },
});
