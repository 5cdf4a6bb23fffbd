/*
 * Shows what can still be chosen before a run, along with the state of the GPS signal and the
 * start button. All parts read the same session from context and change it through its actions, so
 * a choice made in one shows up in the others. Once a countdown value is set, the choices and the
 * whole footer give way to the countdown, while the figures and the guide stay. The start itself
 * belongs to the parent and comes in as `onStart`.
 */
import { useRouter } from 'expo-router';
import { ScrollView, StyleSheet, View } from 'react-native';

import { Chip, ChipRow } from '@/shell/form';
import { color, runTypeColor, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { FooterFade } from '@/shell/widgets/look/FooterFade';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { EarlierRuns } from '../../unsaved/UnsavedRuns';
import { QuickWorkoutCarousel } from '../../widgets/QuickWorkoutCarousel';
import { useLiveSession, useLiveSessionStore } from '../liveSession';
import { isWalk } from '../runKind';
import { Countdown } from './Countdown';
import { GuideCard } from './GuideCard';
import { LiveFigures } from './LiveFigures';
import { RunButton } from './RunButton';

/**
 * The limit itself still counts as good.
 */
const GOOD_ACCURACY_M = 20;

/** What is going to be run, whether the phone knows where it is, and the start. */
export function BeforeStart({ onStart }: { onStart(): void }) {
  const insets = useInsets();
  // Null means that no countdown is running. It is compared with null throughout, because a plain
  // truth test would take 0 for no countdown.
  const countdownValue = useLiveSession((session) => session.countdownValue);
  const stats = useLiveSession((session) => session.stats);
  const guide = useLiveSession((session) => session.guide);
  // With a day of the plan, the kind of run is settled, so neither the modes nor the workouts are
  // offered.
  const isPlanned = useLiveSession((session) => session.planDay !== null);
  const lit = useLiveSession(isWalk) ? runTypeColor.walk : 'accent';
  return (
    <View style={styles.fill}>
      <ScrollView contentContainerStyle={styles.column}>
        {countdownValue === null && <EarlierRuns />}
        <LiveFigures {...stats} />
        {countdownValue !== null && <Countdown value={countdownValue} lit={lit} />}
        {countdownValue === null && !isPlanned && (
          <>
            <Modes />
            <Workouts />
          </>
        )}
        <GuideCard guide={guide} stepIndex={0} progress={0} />
      </ScrollView>
      {countdownValue === null && (
        <View style={[styles.start, { paddingBottom: insets.bottom + space.l }]}>
          <FooterFade />
          <GpsLine />
          <StartButton onStart={onStart} />
          <AppText type="caption" color="muted" align="center">
            Keep the app open while running — the screen stays awake. Distance needs open sky; the first fix can take a
            minute.
          </AppText>
        </View>
      )}
    </View>
  );
}

/** Only for who follows no plan today. */
function Modes() {
  const session = useLiveSessionStore();
  const isWalking = useLiveSession(isWalk);
  // Takes only the fields that are to change. Choosing a walk also clears the quick workout,
  // because the carousel disappears for a walk and a workout picked earlier could no longer be
  // seen or changed there.
  const { plan } = session.getState();
  return (
    <ChipRow>
      <Chip icon="run-fast" label="Run" name="Run mode" selected={!isWalking} onPress={() => plan({ mode: 'run' })} />
      <Chip
        icon="walk"
        label="Walk"
        name="Walk mode"
        selected={isWalking}
        color={runTypeColor.walk}
        onPress={() => plan({ mode: 'walk', quickWorkout: null })}
      />
      <TreadmillChip />
    </ChipRow>
  );
}

/** Leads to the run that needs no position. */
export function TreadmillChip() {
  // The treadmill screen replaces this one in the history instead of being stacked on it, so going
  // back from there doesn't lead here again.
  const router = useRouter();
  const quick = useLiveSession(({ quickWorkout }) => quickWorkout?.key);
  // The day is passed on only together with something planned for it. Otherwise this is null.
  const day = useLiveSession((session) => session.planDay && session.day);
  // Spreading null or undefined adds nothing, so a missing choice leaves no empty parameter in the
  // address. With only a quick workout chosen, `params` holds just `quick`.
  const params = { ...(day && { day }), ...(quick && { quick }) };
  return (
    <Chip
      icon="run"
      label="Treadmill"
      name="Treadmill mode"
      selected={false}
      onPress={() => router.replace({ pathname: '/running/treadmill', params })}
    />
  );
}

function Workouts() {
  const isWalking = useLiveSession(isWalk);
  const chosenKey = useLiveSession(({ quickWorkout }) => quickWorkout?.key);
  const { pickQuickWorkout } = useLiveSessionStore().getState();
  // Comes after the hooks, which have to run in the same order on every render.
  if (isWalking) return null;
  return (
    <View style={styles.workouts}>
      <AppText type="over" color="muted">
        ADD A WORKOUT · OPTIONAL
      </AppText>
      <QuickWorkoutCarousel selectedKey={chosenKey} onPick={pickQuickWorkout} />
    </View>
  );
}

/**
 * Without permission there is no signal to speak of, and the label of the start button asks for it
 * instead.
 */
function GpsLine() {
  const isAllowed = useLiveSession((session) => session.permission === 'granted');
  const accuracyM = useLiveSession((session) => session.accuracyM);
  if (!isAllowed) return null;
  // The 0 only satisfies the type: without a fix, the line about acquiring a signal is shown and
  // `text` goes unused.
  const metres = Math.round(accuracyM ?? 0);
  // An accuracy of 12.4 m reads "GPS ready · ±12 m", one of 35 m reads "GPS weak · ±35 m". Neither
  // keeps anybody from starting.
  const isGood = accuracyM !== null && accuracyM <= GOOD_ACCURACY_M;
  const text = isGood ? `GPS ready · ±${metres} m` : `GPS weak · ±${metres} m — wait for a better lock`;
  return (
    <AppText type="small" align="center" color={accuracyM === null ? 'soft' : isGood ? 'good' : 'warn'}>
      {accuracyM === null ? 'GPS · acquiring signal — open sky helps' : text}
    </AppText>
  );
}

/**
 * The same `onStart` serves with and without permission. Only the label tells the runner that the
 * phone is going to ask first.
 */
function StartButton({ onStart }: { onStart(): void }) {
  const isAllowed = useLiveSession((session) => session.permission === 'granted');
  const isStarting = useLiveSession((session) => session.isStarting);
  const isWalking = useLiveSession(isWalk);
  const label = isAllowed ? (isWalking ? 'Start walk' : 'Start run') : 'Allow location & start';
  return (
    <View style={styles.row}>
      <RunButton
        icon="play"
        label={label}
        lit={isWalking ? runTypeColor.walk : 'accent'}
        busy={isStarting}
        onPress={onStart}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  row: { flexDirection: 'row' },
  column: { flexGrow: 1, gap: space.l, paddingHorizontal: space.l, paddingBottom: space.xl },
  workouts: { gap: space.m },
  start: { gap: space.m, paddingHorizontal: space.l, paddingTop: space.s, backgroundColor: color.ground },
});
