/*
 * Draws the screen of a GPS run from a session store that the outer component holds and hands down
 * through context. The inner component reads narrow slices of that store, so it renders again only
 * when one of those values changes, and passes the store's actions to its widgets as callbacks.
 * The phase and the permission choose what fills the middle, while the finish card, the cue sheet
 * and what follows a saved run are drawn on top. A run's end goes through `useRunEnd`, which also
 * guards against leaving too early.
 */
import { useLayoutEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useIsOnline } from '@/core/connectivity';
import { appAlert } from '@/shell/dialog/appAlert';
import { color } from '@/shell/theme';

import { AudioCuesSheet } from '../../cues/AudioCuesSheet';
import { goBack } from '../../goBack';
import { createLiveSession, isUnderWay, LiveSessionContext, useLiveSession, useLiveSessionStore } from '../liveSession';
import { findOngoingRun, openRun } from '../ongoingRun';
import { isWalk, titleOf } from '../runKind';
import { useChosenRun } from '../useChosenRun';
import { useRunEnd } from '../useRunEnd';
import { BeforeStart, TreadmillChip } from '../widgets/BeforeStart';
import { FinishCard, type FinishCardProps } from '../widgets/FinishCard';
import { PermissionNotice } from '../widgets/PermissionNotice';
import { RunHeader } from '../widgets/RunHeader';
import { UnderWay } from '../widgets/UnderWay';

/** Tracks a run or a walk by GPS, with or without guidance, and saves it. */
export function LiveRunScreen() {
  // The initializer runs on the first render only, so the session stays the same for as long as
  // the screen is mounted. A run that is already going on takes precedence over a new one.
  const [session] = useState(() => findOngoingRun() ?? createLiveSession());
  useChosenRun(session.getState());
  // An effect of the other kind would end after the phone has given the app a new window.
  useLayoutEffect(() => openRun(session), [session]);
  return (
    <LiveSessionContext value={session}>
      <Screen />
    </LiveSessionContext>
  );
}

function Screen() {
  const session = useLiveSessionStore();
  const actions = session.getState();
  const isReady = useLiveSession((state) => state.isReady);
  const isIdle = useLiveSession((state) => state.phase === 'idle');
  const isDenied = useLiveSession((state) => state.permission === 'denied');
  const title = useLiveSession(titleOf);
  const isVoiceOn = useLiveSession((state) => state.isVoiceOn);
  const [isChoosingCues, setIsChoosingCues] = useState(false);
  // What remains in `end` are the three answers of the finish card: save, discard and put aside.
  const { overlays, ...end } = useRunEnd(useLiveSession(isUnderWay), actions);

  // Catches its own failure, so callers may drop the promise with `void`.
  const start = () =>
    actions.start().catch((error: unknown) => {
      console.warn('The run could not be tracked', error);
      appAlert('GPS error', 'Could not start location tracking.');
    });

  // Nothing is drawn under the header until the session is ready. A run that has begun is checked
  // before the permission, so a denial in the middle of a run doesn't hide its figures.
  return (
    <View style={styles.screen}>
      <RunHeader
        title={title}
        onBack={goBack}
        onStop={isIdle ? undefined : actions.finish}
        isVoiceOn={isVoiceOn}
        onVoice={actions.switchVoice}
        onSettings={() => setIsChoosingCues(true)}
      />
      {isReady &&
        (!isIdle ? (
          <UnderWay />
        ) : isDenied ? (
          <PermissionNotice onAllow={() => void actions.allowLocation()}>
            <TreadmillChip />
          </PermissionNotice>
        ) : (
          <BeforeStart onStart={() => void start()} />
        ))}
      <Finishing {...end} />
      {isChoosingCues && <AudioCuesSheet onClose={() => setIsChoosingCues(false)} />}
      {overlays}
    </View>
  );
}

/**
 * `onPutAside` is taken out of the answers because they are spread last: left among them, it would
 * override the condition below.
 */
function Finishing({ onPutAside, ...answers }: Pick<FinishCardProps, 'onSave' | 'onDiscard' | 'onPutAside'>) {
  const { goOn, rate } = useLiveSessionStore().getState();
  const atFinish = useLiveSession((session) => (isUnderWay(session) ? session.atFinish : null));
  const effort = useLiveSession((session) => session.effort);
  const isWalking = useLiveSession(isWalk);
  const isUnsaved = useLiveSession((session) => session.isUnsaved);
  const isOnline = useIsOnline();
  if (!atFinish) return null;
  return (
    <FinishCard
      distanceM={atFinish.distanceM}
      elapsedS={atFinish.elapsedS}
      isWalk={isWalking}
      effort={effort}
      onRate={rate}
      onGoOn={goOn}
      onPutAside={isUnsaved || !isOnline ? onPutAside : undefined}
      {...answers}
    />
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: color.ground } });
