/*
 * Shows progress in three segments, lifting, running and body, for the viewer or for a client
 * named in the address. Whoever isn't logged in gets an invitation to do so instead. The address
 * holds both the client and the open segment: taps and flings only rewrite its segment parameter,
 * and the new value comes back through useLocalSearchParams. The data comes from the progress
 * store, where each client has an entry of their own, and is passed to whichever segment is open.
 */
import { useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocalSearchParams, useRouter, useSegments } from 'expo-router';

import { useAuthStore } from '@/core/session/store';
import { useSettingsStore } from '@/core/settings/store';
import { Segmented } from '@/shell/form/Segmented';
import { SIGN_IN_PATH } from '@/shell/navigation';
import { FlingArea } from '@/shell/gestures/FlingArea';
import { color, size } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { SearchButton } from '@/shell/widgets/buttons/SearchButton';

import { goBack } from '../../schedule/goBack';
import { asProgressSegment, neighbourOf, SEGMENTS, type ProgressSegment } from '../segments';
import { progressOf, useProgressStore } from '../store';
import { BodySegment } from '../widgets/BodySegment';
import { LiftingSegment } from '../widgets/LiftingSegment';
import { RunningSegment } from '../widgets/RunningSegment';

type Params = { clientId?: string; clientName?: string; segment?: string };

/** What has grown: the viewer's own, or that of a client whose coach looks at it. */
export function ProgressExerciseList() {
  // Kept apart from Progress so that its hooks, and with them the loading, run only for somebody
  // logged in.
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  return isLoggedIn ? <Progress /> : <SignedOut />;
}

function SignedOut() {
  const router = useRouter();
  return (
    <View style={[styles.screen, styles.signedOut]}>
      <EmptyState
        icon="chart-line"
        title="Log in to see your progress"
        actions={[{ label: 'Log in', onPress: () => router.push(SIGN_IN_PATH) }]}
      />
    </View>
  );
}

function Progress() {
  const router = useRouter();
  // Within the tabs the screen is a section of its own and gets no back button; opened from
  // elsewhere it has one.
  const isSection = useSegments()[0] === '(tabs)';
  const { clientId: client, clientName, segment: named } = useLocalSearchParams<Params>();
  // Undefined means the viewer's own progress, both for the store and for the segments.
  const clientId = client ? Number(client) : undefined;
  const canFling = useSettingsStore((store) => store.swipeTabsEnabled);
  const progress = useProgressStore(progressOf(clientId));
  // Stays the same function until the client changes, so a render alone gives the hook below
  // nothing new. It reads the store directly and needs no subscription for that.
  const load = useCallback(() => useProgressStore.getState().load(clientId), [clientId]);
  useLoadWhenShown(load);

  // The address has it, so that Home can open the same one a second time.
  const segment = asProgressSegment(named);
  // Does nothing for undefined, which is what neighbourOf returns for a fling beyond the first or
  // last segment.
  const show = (chosen: ProgressSegment | undefined) => {
    if (chosen) router.setParams({ segment: chosen });
  };
  // What the three segments have in common. A retry loads all parts anew, not just the one that
  // failed.
  const content = { progress, clientId, onRetry: () => void load() };
  // An opened exercise takes the client along as the address had it, a string, together with the
  // name for the title. For the viewer's own progress neither is added. Search is offered only
  // there too.
  return (
    <FlingArea enabled={canFling} onFling={(step) => show(neighbourOf(segment, step))} style={styles.screen}>
      <ScreenHeader
        title={clientName ? `${clientName}'s Progress` : 'My Progress'}
        onBack={isSection ? undefined : goBack}
        actions={clientId === undefined && <SearchButton size={size.headerButton} />}
      >
        <Segmented label="Progress" options={SEGMENTS} value={segment} onChange={(chosen) => show(chosen)} />
      </ScreenHeader>
      {segment === 'lifting' && (
        <LiftingSegment
          {...content}
          onOpen={({ exerciseId, exerciseName }) =>
            router.push({
              pathname: '/coaching/progress/[exerciseId]',
              params: { exerciseId, exerciseName, ...(client && { clientId: client, clientName }) },
            })
          }
        />
      )}
      {segment === 'running' && <RunningSegment {...content} />}
      {segment === 'body' && <BodySegment {...content} />}
    </FlingArea>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  signedOut: { justifyContent: 'center' },
});
