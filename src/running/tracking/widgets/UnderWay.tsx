/*
 * Puts together the screen of a run tracked by GPS: figures on top, the map or the notice about
 * the missing permission below, and the buttons over its lower end. The parts take no props; each
 * selects from the live session what it draws, and the buttons call the session's actions. New
 * values come back through the same selectors.
 */
import { StyleSheet, View } from 'react-native';

import { color, runTypeColor, space } from '@/shell/theme';
import { gradient } from '@/shell/widgets/look/gradient';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { RouteMap } from '../../widgets/RouteMap';
import { useLiveSession, useLiveSessionStore } from '../liveSession';
import { isWalk } from '../runKind';
import { GuideCard } from './GuideCard';
import { LiveFigures } from './LiveFigures';
import { PermissionNotice } from './PermissionNotice';
import { RunControls } from './RunControls';

/** The run as it is now. The map begins where the figures end. */
export function UnderWay() {
  const isDenied = useLiveSession((session) => session.permission === 'denied');
  // Read once from the store without subscribing, as an action is called and not drawn.
  const { allowLocation } = useLiveSessionStore().getState();
  return (
    <View style={styles.fill}>
      <Figures />
      <View style={styles.rest}>
        {isDenied ? <PermissionNotice onAllow={() => void allowLocation()} /> : <Way />}
        <View style={styles.fadeIn} />
        <Controls />
      </View>
    </View>
  );
}

/**
 * Stands apart from the map and the buttons, since the stats it selects change throughout the run.
 */
function Figures() {
  const stats = useLiveSession((session) => session.stats);
  const guide = useLiveSession((session) => session.guide);
  const stepIndex = useLiveSession((session) => session.stepIndex);
  return (
    <View style={styles.figures}>
      <LiveFigures {...stats} />
      <GuideCard guide={guide} stepIndex={stepIndex} progress={stats.guideProgress} />
    </View>
  );
}

function Way() {
  const route = useLiveSession((session) => session.route);
  // Only until there is a way: every fix moves it.
  const center = useLiveSession((session) => (session.route.length > 1 ? null : session.center));
  // A walk has its own colour, on the map here and on the lit button in `Controls`.
  const isWalking = useLiveSession(isWalk);
  const accent = isWalking ? runTypeColor.walk : color.accent;
  return (
    <View style={StyleSheet.absoluteFill}>
      <RouteMap follow route={route} center={center} height="fill" rounded={false} accent={accent} />
    </View>
  );
}

/**
 * Lies over the map. Its box lets touches through between the buttons, so the map can still be
 * moved there.
 */
function Controls() {
  const insets = useInsets();
  // While it is 'idle' the box stays empty, as `RunControls` doesn't know that phase.
  const phase = useLiveSession((session) => session.phase);
  const lit = useLiveSession(isWalk) ? runTypeColor.walk : 'accent';
  const { pause, resume, finish } = useLiveSessionStore().getState();
  return (
    <View style={[styles.controls, { paddingBottom: insets.bottom + MAKERS }]}>
      {phase !== 'idle' && <RunControls phase={phase} lit={lit} onPause={pause} onResume={resume} onFinish={finish} />}
    </View>
  );
}

/**
 * Height of the strip in which the ground colour of the figures runs out over the map.
 */
const FADE = space.l;
/** Below the buttons stands who made the map. */
const MAKERS = 36;

const styles = StyleSheet.create({
  fill: { flex: 1 },
  // Over the map, which reaches down to the edge.
  rest: { flex: 1, justifyContent: 'flex-end' },
  figures: { gap: space.l, paddingHorizontal: space.l, paddingBottom: space.s },
  fadeIn: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: FADE,
    pointerEvents: 'none',
    ...gradient(`to bottom, ${color.ground}, ${color.transparent}`),
  },
  controls: {
    paddingHorizontal: space.l,
    paddingTop: space.xxl,
    pointerEvents: 'box-none',
  },
});
