/*
 * Turns the offset of a ruler that scrolls under a fixed needle into a speed, and a speed into an
 * offset. A `value` from outside scrolls the ruler, and scrolling by hand calls `onChange`. So
 * that the two don't feed each other, `target` marks the ruler's own scrolling, whose events
 * choose nothing, and `isMoved` holds outside values back until the hand has paused. Keys and
 * accessibility actions call `onChange` directly, and the ruler then follows the value that comes
 * back.
 */
import { memo, useEffect, useRef, useState, type KeyboardEvent } from 'react';
import { StyleSheet, View, type NativeScrollEvent, type NativeSyntheticEvent, type ScrollView } from 'react-native';

import { hapticSelection } from '../haptics';
import { color, radius, size } from '../theme';
import { AppText } from '../widgets/AppText';
import { gradient } from '../widgets/gradient';
import { inkValue, type Ink } from '../widgets/ink';
import { prefersReducedMotion } from '../widgets/reducedMotion';
import { createRulerScale, STEP_PX } from './rulerScale';
import { SnapScroller } from './SnapScroller';
import { useKnownSize } from './useKnownSize';

export interface SpeedRulerProps {
  /** Kilometres per hour. */
  value: number;
  min?: number;
  max?: number;
  /** The needle's colour. */
  accent?: Ink;
  /** Called for each step that passes under the needle while somebody moves the ruler. */
  onChange(value: number): void;
  /** What it stands on, into which the steps fade. */
  ground?: Ink;
}

/** After this pause, nobody moves the ruler any more. */
const SETTLED_MS = 400;
const HEIGHT = 56;
/**
 * Counted in steps, not in km/h. The infinities ask for the ends of the range.
 */
const KEY_STEPS: Readonly<Record<string, number>> = {
  ArrowLeft: -1,
  ArrowDown: -1,
  ArrowRight: 1,
  ArrowUp: 1,
  PageDown: -10,
  PageUp: 10,
  Home: -Infinity,
  End: Infinity,
};

/** A speed in steps of 0.1 km/h, set by thumb, mouse or keys. It follows a value that changes elsewhere. */
export function SpeedRuler({
  value,
  min = 0.5,
  max = 25,
  accent = 'accent',
  onChange,
  ground = 'card',
}: SpeedRulerProps) {
  const scale = createRulerScale(min, max);
  const [{ width }, measure] = useKnownSize();
  // 0 until the width is measured. The scroller isn't mounted before that, as its padding depends
  // on it.
  const half = Math.round(width / 2);
  const scroller = useRef<ScrollView>(null);
  // Taken from the first value only. Later values reach the ruler through the effect below.
  const [start] = useState({ x: scale.offsetOf(value), y: 0 });
  // The speed last received or reported. Scrolling on within the same step therefore doesn't
  // report it twice.
  const last = useRef(value);
  const offset = useRef(start.x);
  /** Where the ruler itself is going; nobody has chosen what passes on the way. */
  const target = useRef<number | null>(null);
  const [isMoved, setIsMoved] = useState(false);
  const settling = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(settling.current), []);

  useEffect(() => {
    // Under a moving hand the ruler isn't pulled towards a value from outside. When `isMoved`
    // falls back to false, the effect runs again and catches up with the value of that moment.
    if (isMoved || half === 0) return;
    last.current = value;
    const x = scale.offsetOf(value);
    // Already there. Scrolling to the same place would bring no event, and `target` would stay
    // set, waiting for an arrival.
    if (Math.abs(x - offset.current) < 1) return;
    target.current = x;
    scroller.current?.scrollTo({ x, animated: !prefersReducedMotion() });
    // `scale` follows from `min` and `max`.
    // eslint-disable-next-line react-hooks/exhaustive-deps
  }, [value, half, isMoved, min, max]);

  const choose = (next: number) => {
    if (next === last.current) return;
    last.current = next;
    hapticSelection();
    onChange(next);
  };
  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { x } = nativeEvent.contentOffset;
    offset.current = x;
    if (target.current !== null) {
      // The event of the arrival still belongs to the ruler's own way, so it chooses nothing
      // either.
      if (Math.abs(x - target.current) < 1) target.current = null;
      return;
    }
    const next = scale.valueAt(x);
    // A movement begins only when another step is reached. From then on every event, also one
    // within the same step, starts the pause anew.
    if (next === last.current && !isMoved) return;
    // Set together with the new value, so that the effect doesn't scroll against the hand when
    // that value comes back.
    setIsMoved(true);
    clearTimeout(settling.current);
    settling.current = setTimeout(() => setIsMoved(false), SETTLED_MS);
    choose(next);
  };
  // A touch, a mouse press or the wheel ends the ruler's own way, even before it has arrived: what
  // scrolls from here on counts as chosen.
  const takeOver = () => {
    target.current = null;
  };
  // Starts from `value`, not from where the ruler is at the moment. From 8.0, PageUp gives 8 + 10
  // / 10 = 9.0. Home and End give infinities, which rely on `clamp` to become the limits.
  const stepBy = (steps: number) => choose(scale.clamp(value + steps / 10));
  const handlers = {
    onKeyDown(event: KeyboardEvent) {
      const steps = KEY_STEPS[event.key];
      // Other keys, such as Tab, keep their usual effect. Those in the table would otherwise
      // scroll the page as well.
      if (steps === undefined) return;
      event.preventDefault();
      stepBy(steps);
    },
    onMouseDown: takeOver,
    onWheel: takeOver,
  };

  // Half the width less half a step as padding puts the middle of the first step under the needle
  // at offset 0, and that of the last step at the far end. The scroller itself is kept out of the
  // tab order, because the outer element takes the keys.
  return (
    <View
      {...handlers}
      accessible
      role="slider"
      tabIndex={0}
      aria-label="Belt speed"
      aria-valuemin={min}
      aria-valuemax={max}
      aria-valuenow={value}
      aria-valuetext={`${value.toFixed(1)} km/h`}
      accessibilityActions={[{ name: 'decrement' }, { name: 'increment' }]}
      onAccessibilityAction={({ nativeEvent }) => stepBy(nativeEvent.actionName === 'increment' ? 1 : -1)}
      onTouchStart={takeOver}
      onLayout={measure}
      style={styles.ruler}
    >
      {half > 0 && (
        <SnapScroller
          ref={scroller}
          horizontal
          tabIndex={-1}
          snapToInterval={STEP_PX}
          contentOffset={start}
          scrollEventThrottle={16}
          onScroll={follow}
          contentContainerStyle={{ paddingHorizontal: half - STEP_PX / 2 }}
        >
          <Ticks min={min} max={max} />
        </SnapScroller>
      )}
      <View style={[styles.fade, styles.left, gradient(`to right, ${inkValue(ground)}, ${color.transparent}`)]} />
      <View style={[styles.fade, styles.right, gradient(`to left, ${inkValue(ground)}, ${color.transparent}`)]} />
      <View style={[styles.needle, { backgroundColor: inkValue(accent) }]} />
    </View>
  );
}

/** Hundreds of them, which stay as they are while the value changes. */
const Ticks = memo(function Ticks({ min, max }: { min: number; max: number }) {
  // Only whole speeds get the long mark and a figure: 7 has both, 7.5 just the short mark.
  return createRulerScale(min, max).values.map((value) => {
    const isWhole = Number.isInteger(value);
    return (
      <View key={value} style={styles.step}>
        <View style={[styles.tick, isWhole && styles.whole]} />
        {isWhole && (
          <AppText type="small" color="muted" align="center" maxFontSizeMultiplier={1} style={styles.label}>
            {value}
          </AppText>
        )}
      </View>
    );
  });
});

/**
 * For the fades and the needle, which lie over the scroller and must let touches through to it.
 */
const covering = { position: 'absolute', top: 0, bottom: 0, pointerEvents: 'none' } as const;

/**
 * The needle is 4 wide and moved back by 2, so its middle stands exactly at 50%.
 */
const styles = StyleSheet.create({
  ruler: { height: HEIGHT, borderRadius: radius.field, overflow: 'hidden' },
  step: { width: STEP_PX, height: HEIGHT, alignItems: 'center' },
  tick: { width: 2, height: 14, marginTop: 4, borderRadius: radius.mark, backgroundColor: color.outline },
  whole: { height: 26, backgroundColor: color.faint },
  label: { position: 'absolute', bottom: 2, width: size.touch },
  fade: { ...covering, width: 56 },
  left: { left: 0 },
  right: { right: 0 },
  needle: { ...covering, left: '50%', bottom: 22, width: 4, marginLeft: -2, borderRadius: radius.pill },
});
