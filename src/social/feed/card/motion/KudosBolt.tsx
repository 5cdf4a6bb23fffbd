/*
 * Draws the kudos button: a bolt, the count once it is above 0, and a pop with four sparks when
 * kudos are given. Whether it is liked and how often come from the parent; the button itself only
 * counts its own pops. Those and the parent's `burstSignal` form a React key, and a new key mounts
 * a fresh `PoppingBolt`, which is what starts the animation again.
 */
import { useEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';

import { color, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { prefersReducedMotion } from '@/shell/widgets/look/reducedMotion';
import { Touchable } from '@/shell/widgets/Touchable';

import { hasNativeDriver } from './hasNativeDriver';
import { useProgress } from './useProgress';

export interface KudosBoltProps {
  liked: boolean;
  count: number;
  onPress(): void;
  /** Every new value above 0 lets the bolt pop. */
  burstSignal?: number;
}

const GLYPH = 21;
/**
 * Longer than the sparks' 420 ms, so they have faded out before they are removed.
 */
const SPARKS_STAY_MS = 500;

/** Gives kudos, or takes them back. */
export function KudosBolt({ liked, count, onPress, burstSignal = 0 }: KudosBoltProps) {
  const [pops, setPops] = useState(0);
  const press = () => {
    // `liked` is still the state before this press, so taking kudos back does not pop.
    if (!liked) setPops(pops + 1);
    onPress();
  };
  // With a signal of 1, the first press turns "0 1" into "1 1". Taking kudos back leaves the key
  // alone, so the bolt only changes its look.
  const key = `${pops} ${burstSignal}`;
  return (
    <Touchable
      role="button"
      aria-label={count > 0 ? `Kudos, ${count}` : 'Kudos'}
      aria-pressed={liked}
      onPress={press}
      reach={space.s}
      style={styles.button}
    >
      {pops + burstSignal > 0 && !prefersReducedMotion() ? (
        <PoppingBolt key={key} liked={liked} />
      ) : (
        <Bolt liked={liked} />
      )}
      {count > 0 && <AppText color={liked ? 'accent' : 'soft'}>{count}</AppText>}
    </Touchable>
  );
}

const Bolt = ({ liked }: { liked: boolean }) => (
  <Icon name={liked ? 'lightning-bolt' : 'lightning-bolt-outline'} size={GLYPH} color={liked ? 'accent' : 'muted'} />
);

function PoppingBolt({ liked }: { liked: boolean }) {
  const [scale] = useState(() => new Animated.Value(1));
  const [hasSparks, setHasSparks] = useState(true);
  useEffect(() => {
    const pop = Animated.sequence([
      Animated.spring(scale, { toValue: 1.35, damping: 5, stiffness: 300, useNativeDriver: hasNativeDriver }),
      Animated.spring(scale, { toValue: 1, damping: 8, useNativeDriver: hasNativeDriver }),
    ]);
    pop.start();
    const timer = setTimeout(() => setHasSparks(false), SPARKS_STAY_MS);
    // A second pop may replace this bolt within the 500 ms, so the old spring and timer must end
    // with it.
    return () => {
      pop.stop();
      clearTimeout(timer);
    };
  }, [scale]);
  return (
    <View>
      <Animated.View style={{ transform: [{ scale }] }}>
        <Bolt liked={liked} />
      </Animated.View>
      {hasSparks && <Sparks />}
    </View>
  );
}

function Sparks() {
  const t = useProgress({ duration: 420 });
  return [45, 135, 225, 315].map((deg) => <Spark key={deg} deg={deg} t={t} />);
}

const SPARK_WAY = 16;

function Spark({ deg, t }: { deg: number; t: Animated.Value }) {
  // Screen y grows downwards: 45 degrees leads about 11.3 right and 11.3 down.
  const angle = (deg * Math.PI) / 180;
  const along = (part: number) => t.interpolate({ inputRange: [0, 1], outputRange: [0, part * SPARK_WAY] });
  // Invisible at exactly 0, so nothing shows before the run starts; then at full strength almost
  // at once, fading to the end.
  const opacity = t.interpolate({ inputRange: [0, 0.001, 1], outputRange: [0, 1, 0] });
  // Moving comes before turning, so the shifts follow the screen's axes. The extra 90 degrees lay
  // the upright bar along its path.
  const transform = [
    { translateX: along(Math.cos(angle)) },
    { translateY: along(Math.sin(angle)) },
    { rotate: `${deg + 90}deg` },
  ];
  return <Animated.View style={[styles.spark, { opacity, transform }]} />;
}

const styles = StyleSheet.create({
  button: { flexDirection: 'row', alignItems: 'center', gap: 6, minWidth: size.iconLarge, minHeight: size.touch },
  spark: {
    position: 'absolute',
    left: space.s,
    top: space.s,
    width: 2,
    height: 7,
    borderRadius: 1,
    backgroundColor: color.accent,
    pointerEvents: 'none',
  },
});
