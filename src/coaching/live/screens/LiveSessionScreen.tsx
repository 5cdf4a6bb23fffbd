/*
 * Shows one session from a store of its own and hands the viewer's actions back to that store.
 * Polling calls follow, and until there is a session NoSession takes the whole screen. After that
 * the header, the cards and the footer are drawn from the same session object, while the cards log
 * through the store's actions. Ending and restarting go through a question first.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View, type ScrollView } from 'react-native';
import { useLocalSearchParams } from 'expo-router';

import { appAlert } from '@/shell/dialog/appAlert';
import { FormScroller } from '@/shell/form/FormScroller';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, radius, space } from '@/shell/theme';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

import { goBack } from '../../schedule/goBack';
import { usePolling } from '../../usePolling';
import { ExercisePicker } from '../../widgets/ExercisePicker';
import { RefusedEdits } from '../../widgets/RefusedEdits';
import { exerciseKey } from '../../sessionRecords';
import { createLiveSession } from '../store';
import { summaryOf } from '../summary';
import { durationOf } from '../texts';
import { ExerciseCard } from '../widgets/ExerciseCard';
import { LiveFooter } from '../widgets/LiveFooter';
import { LiveHeader } from '../widgets/LiveHeader';
import { StatsPanel } from '../widgets/StatsPanel';

const POLL_MS = 5000;

export function LiveSessionScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  // The key mounts LiveSession anew for another id. Without it the store kept in useState would go
  // on with the session before.
  return <LiveSession key={id} id={id} />;
}

/** A session while it takes place. The coach logs, the client's phone follows. */
function LiveSession({ id }: { id: string }) {
  // useState keeps the store for as long as the component is mounted; made in the body, it would
  // be a new one without a session on each render.
  const [useLive] = useState(() => createLiveSession(id));
  const { session, failure, rests, round, isOpening, ...actions } = useLive();
  // The rest object actions is a new one on each render, whereas this is the same object
  // throughout. Its data stay as they were at the first render, so only the actions may be used
  // from it.
  const [cardActions] = useState(useLive.getState);
  const [isPicking, setIsPicking] = useState(false);
  const bottomSpace = useBottomSpace();
  const list = useRef<ScrollView>(null);
  // Stands above the early return because hooks must run on each render, and because following has
  // to go on while there is no session yet.
  usePolling(actions.follow, POLL_MS);

  if (!session) return <NoSession failure={failure} onRetry={() => void actions.retry()} />;

  const { exercises, status, viewerRole } = session;
  const summary = summaryOf(session);
  const isCoach = viewerRole === 'coach';
  // The first exercise in the list that is not completed: with the first of three completed, the
  // id of the second. It is undefined when the list is empty or everything is completed, and then
  // no card is current.
  const current = exercises.find((exercise) => !exercise.isCompleted)?.id;
  const close = () => setIsPicking(false);
  const end = () => {
    actions.end();
    // The summary stands above the exercises.
    list.current?.scrollTo({ y: 0 });
  };
  // Nothing ends before the second button of the alert is pressed.
  const askForEnd = () =>
    appAlert('End Session', "Mark this session as completed? A workout will be saved to the client's history.", [
      { text: 'Cancel', style: 'cancel' },
      { text: 'End Session', onPress: end },
    ]);
  const askForRestart = () =>
    appAlert('Restart Session', 'This will clear all logged sets and restart the session timer. Are you sure?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Restart', style: 'destructive', onPress: actions.restart },
    ]);

  // A card finds its rest by exerciseKey, since restsAfter files the rests under that key and not
  // under the id. The footer with start, restart and end stays away while isOpening is true,
  // though the exercises can be seen already.
  return (
    <View style={styles.screen}>
      <LiveHeader session={session} isOpening={isOpening} onAddExercise={() => setIsPicking(true)} />
      <View style={styles.screen}>
        <FormScroller ref={list} contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
          {isCoach && <RefusedEdits sessionId={id} but={exercises.flatMap((one) => [one.id, one.addedAs])} />}
          {summary && <StatsPanel stats={summary} durationSec={durationOf(session)} />}
          {exercises.map((exercise) => (
            <ExerciseCard
              // A restart also forgets what was entered.
              key={`${round} ${exerciseKey(exercise)}`}
              sessionId={id}
              exercise={exercise}
              rest={rests[exerciseKey(exercise)]}
              viewerRole={viewerRole}
              isCurrent={exercise.id === current && status !== 'completed'}
              actions={cardActions}
            />
          ))}
          {exercises.length === 0 && (
            <EmptyState
              icon="dumbbell"
              title={isCoach ? 'Tap + to add exercises.' : 'No exercises in this session yet.'}
            />
          )}
        </FormScroller>
      </View>
      {!isOpening && (
        <LiveFooter session={session} onStart={actions.start} onRestart={askForRestart} onEnd={askForEnd} />
      )}
      <ExercisePicker
        visible={isPicking}
        onClose={close}
        onSelect={(exercise) => {
          close();
          actions.addExercise(exercise);
        }}
      />
    </View>
  );
}

interface NoSessionProps {
  /**
   * Null draws the skeleton, as nothing has failed so far. Both other values offer a retry, also
   * for a session that was not found.
   */
  failure: 'unreachable' | 'missing' | null;
  onRetry(): void;
}

const NoSession = ({ failure, onRetry }: NoSessionProps) => (
  <View style={styles.screen}>
    <ScreenHeader title="Session" onBack={goBack} />
    {failure ? (
      <EmptyState
        icon={failure === 'missing' ? 'calendar-remove' : 'cloud-off-outline'}
        title={failure === 'missing' ? 'Session not found.' : 'Could not load session.'}
        actions={[{ label: 'Retry', onPress: onRetry }]}
      />
    ) : (
      <View role="progressbar" aria-label="Loading" style={styles.content}>
        {[280, 230, 230].map((height, index) => (
          <SkeletonPulse key={index} index={index}>
            <SkeletonBlock width="100%" height={height} radius={radius.card} />
          </SkeletonPulse>
        ))}
      </View>
    )}
  </View>
);

/**
 * screen is used for the outer view and for the one around the list, which thereby takes the
 * height left by header and footer. content serves the list and the skeleton alike, so the cards
 * appear with the same margins as the blocks before them.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: space.s, paddingTop: space.m, paddingHorizontal: space.l },
});
