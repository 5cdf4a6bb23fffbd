/*
 * Shows a treadmill run from the choice of speed to the saving. The outer component creates the
 * run's store, opens it for as long as the screen is mounted and hands it down by context; the
 * inner parts select from it and call its actions. Ending goes through `useRunEnd`, which gets the
 * store's actions together with the distance typed from the console. The header is there at once,
 * the rest when the store has looked for an interrupted run.
 */
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { appAlert } from '@/shell/dialog/appAlert';
import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { FooterFade } from '@/shell/widgets/look/FooterFade';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { AudioCuesSheet } from '../../cues/AudioCuesSheet';
import { RUN_TYPE_LABEL } from '../../format';
import { goBack } from '../../goBack';
import type { RunKind } from '../../tracking/runKind';
import { useChosenRun } from '../../tracking/useChosenRun';
import { useRunEnd } from '../../tracking/useRunEnd';
import { Countdown } from '../../tracking/widgets/Countdown';
import { GuideCard } from '../../tracking/widgets/GuideCard';
import { RunButton } from '../../tracking/widgets/RunButton';
import { RunControls } from '../../tracking/widgets/RunControls';
import { RunHeader } from '../../tracking/widgets/RunHeader';
import { EarlierRuns } from '../../unsaved/UnsavedRuns';
import { readConsoleDistance } from '../consoleDistance';
import {
  createTreadmillRun,
  isUnderWay,
  TreadmillRunContext,
  useTreadmillRun,
  useTreadmillRunStore,
} from '../treadmillRun';
import { BeltSpeedCard } from '../widgets/BeltSpeedCard';
import { TreadmillFigures } from '../widgets/TreadmillFigures';
import { TreadmillFinish } from '../widgets/TreadmillFinish';

/**
 * A day of the plan goes before a quick workout. One labelled "Hills" gives "Treadmill · Hills",
 * and neither gives "Treadmill run".
 */
const titleOf = ({ planDay, quickWorkout }: RunKind): string => {
  const what = planDay ? RUN_TYPE_LABEL[planDay.runType] : quickWorkout?.label;
  return what ? `Treadmill · ${what}` : 'Treadmill run';
};

/** Records a run by the speed of the belt, with or without guidance, and saves it. */
export function TreadmillRunScreen() {
  // The function itself is passed, not its result: React calls it for the first render and keeps
  // that store for later ones.
  const [run] = useState(createTreadmillRun);
  useChosenRun(run.getState());
  // `open` returns its own clean-up, which React runs when the screen goes: it stops the ticking,
  // the voice and the countdown.
  useEffect(() => run.getState().open(), [run]);
  return (
    <TreadmillRunContext value={run}>
      <Screen />
    </TreadmillRunContext>
  );
}

function Screen() {
  // A snapshot without a subscription, good for actions. Whatever is drawn has to be selected with
  // `useTreadmillRun`, or the screen won't follow its changes.
  const run = useTreadmillRunStore().getState();
  const phase = useTreadmillRun(({ phase }) => phase);
  const isReady = useTreadmillRun(({ isReady }) => isReady);
  const title = useTreadmillRun(titleOf);
  const isVoiceOn = useTreadmillRun(({ isVoiceOn }) => isVoiceOn);
  const consoleText = useTreadmillRun(({ consoleText }) => consoleText);
  const [isChoosingCues, setIsChoosingCues] = useState(false);
  // Read anew on each render, so the buttons below act on the text as it stands. Without any text
  // it is valid and `metres` is null, and the estimate is what gets saved.
  const { isValid, metres } = readConsoleDistance(consoleText);
  const { overlays, ...end } = useRunEnd(useTreadmillRun(isUnderWay), {
    ...run,
    // The store wants the console's distance for these two, which `useRunEnd` doesn't know, so
    // they replace the ones spread in above.
    save: () => run.save(metres),
    putAside: () => run.putAside(metres),
  });
  // Holds back saving and putting aside while the text can't be read as a distance, as `metres`
  // would be null and the estimate would silently replace what was typed. "600" is refused too,
  // being over the longest distance allowed.
  const whenValid = (go: () => void) => () => {
    if (isValid) go();
    else appAlert('Check the distance', 'The treadmill distance should be kilometres, like 8.2');
  };

  return (
    <View style={styles.screen}>
      <RunHeader
        title={title}
        onBack={goBack}
        onStop={phase === 'idle' ? undefined : run.finish}
        isVoiceOn={isVoiceOn}
        onVoice={run.switchVoice}
        onSettings={() => setIsChoosingCues(true)}
      />
      {isReady && (
        <>
          <ScrollView contentContainerStyle={styles.content}>
            {phase === 'idle' && <EarlierRuns />}
            <TreadmillFigures />
            <Speed />
            <Guide />
          </ScrollView>
          <Controls />
        </>
      )}
      <TreadmillFinish {...end} onSave={whenValid(end.onSave)} onPutAside={whenValid(end.onPutAside)} />
      {isChoosingCues && <AudioCuesSheet onClose={() => setIsChoosingCues(false)} />}
      {overlays}
    </View>
  );
}

/** Nobody sets a speed while the start is being counted down. */
function Speed() {
  // Null when nothing is being counted down, so the test is against null: a count of 0 would still
  // be shown as a countdown.
  const countdownValue = useTreadmillRun((run) => run.countdownValue);
  if (countdownValue === null) return <BeltSpeedCard />;
  return <Countdown value={countdownValue} lit="accent" />;
}

function Guide() {
  const guide = useTreadmillRun((run) => run.guide);
  const stepIndex = useTreadmillRun((run) => run.stepIndex);
  const progress = useTreadmillRun((run) => run.progress);
  return <GuideCard guide={guide} stepIndex={stepIndex} progress={progress} showsPace={false} />;
}

function Controls() {
  const insets = useInsets();
  const phase = useTreadmillRun((run) => run.phase);
  const isCounting = useTreadmillRun((run) => run.countdownValue !== null);
  const { start, pause, resume, finish } = useTreadmillRunStore().getState();
  // The phase is still 'idle' during the countdown, so without this the start button would stay
  // below it.
  if (isCounting) return null;
  return (
    <View style={[styles.controls, { paddingBottom: insets.bottom + space.l }]}>
      <FooterFade />
      {phase === 'idle' ? (
        <>
          <View style={styles.row}>
            <RunButton icon="play" label="Start treadmill run" lit="accent" onPress={start} />
          </View>
          <AppText type="caption" color="muted" align="center">
            No GPS indoors — set the stepper to whatever the belt shows and update it when you change speed. You can
            correct the total with the treadmill's own distance when you finish.
          </AppText>
        </>
      ) : (
        <RunControls phase={phase} lit="accent" onPause={pause} onResume={resume} onFinish={finish} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { flexGrow: 1, gap: space.l, paddingHorizontal: space.l, paddingBottom: space.xl },
  controls: { gap: space.m, paddingHorizontal: space.l, paddingTop: space.xs, backgroundColor: color.ground },
  row: { flexDirection: 'row' },
});
