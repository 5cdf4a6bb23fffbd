/*
 * Shows a speed as a strip of ticks under a fixed needle, and reports a new one as the strip
 * moves. The scale turns values into offsets and back: scroll events go through `follow` to
 * `choose`, while a value from outside goes through `showValue` to `scrollTo`. `mover` tells whose
 * movement is under way, so that the ruler's own scrolling isn't taken for a choice. Keys and
 * accessibility actions report a value first, and the strip moves once it comes back as a prop.
 */
import { memo, useEffect, useEffectEvent, useRef, useState, type KeyboardEvent } from 'react';
import { StyleSheet, View, type NativeScrollEvent, type NativeSyntheticEvent, type ScrollView } from 'react-native';

import { hapticSelection } from '../haptics';
import { color, radius, size } from '../theme';
import { AppText } from '../widgets/AppText';
import { gradient } from '../widgets/look/gradient';
import { inkValue, type Ink } from '../widgets/look/ink';
import { prefersReducedMotion } from '../widgets/look/reducedMotion';
import { createRulerScale, STEP_PX } from './rulerScale';
import { SnapScroller } from '../gestures/SnapScroller';
import { useKnownSize } from '../useKnownSize';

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

/** After this pause, nothing moves the ruler any more. */
const RESTED_MS = 400;
const HEIGHT = 56;
/**
 * In tenths, so a page key is worth 1 km/h. The infinite steps of Home and End become `min` and
 * `max` in the scale's clamp.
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
  // While this is 0 there is no scroller to move. Afterwards it sets the padding: at a width of
  // 360 it is 180 - 7 = 173, which puts the middle of the first 14 px step under the needle at
  // offset 0.
  const half = Math.round(width / 2);
  const scroller = useRef<ScrollView>(null);
  // Kept from the first render, since later values are reached by `scrollTo`. With `min` 0.5, a
  // value of 9 starts at 85 × 14 = 1190.
  const [start] = useState({ x: scale.offsetOf(value), y: 0 });
  const offset = useRef(start.x);
  // The value last shown or reported. It keeps several scroll events within one step down to one
  // haptic and one `onChange`.
  const last = useRef(value);
  /** Nobody has chosen what passes under the needle while the ruler itself moves, as it does to find its first place. */
  const mover = useRef<'nobody' | 'runner' | 'ruler'>('ruler');
  const resting = useRef<ReturnType<typeof setTimeout>>(undefined);

  // A ref doesn't render, so this count runs the effect below again after a rest, to catch up with
  // a value that changed during the movement.
  const [rests, setRests] = useState(0);
  useEffect(() => () => clearTimeout(resting.current), []);

  const showValue = useEffectEvent(() => {
    last.current = value;
    // A strip that already shows the value is left alone: at offset 1196 the needle still reads 9,
    // and no scroll to 1190 is needed.
    if (scale.valueAt(offset.current) === scale.clamp(value)) return;
    mover.current = 'ruler';
    scroller.current?.scrollTo({ x: scale.offsetOf(value), animated: !prefersReducedMotion() });
  });
  useEffect(() => {
    // Under a finger it stays where it is, and follows when it has come to rest.
    if (half > 0 && mover.current !== 'runner') showValue();
  }, [value, half, rests]);

  const choose = (next: number) => {
    if (next === last.current) return;
    last.current = next;
    hapticSelection();
    onChange(next);
  };
  // Each event puts off the rest by another `RESTED_MS`. The offset is noted during the ruler's
  // own movement too, because `showValue` compares against it.
  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    offset.current = nativeEvent.contentOffset.x;
    clearTimeout(resting.current);
    resting.current = setTimeout(() => {
      mover.current = 'nobody';
      setRests((count) => count + 1);
    }, RESTED_MS);
    // On its way to a value the ruler passes others, which must not be reported.
    if (mover.current === 'ruler') return;
    mover.current = 'runner';
    choose(scale.valueAt(offset.current));
  };
  // Lets a hand interrupt the ruler's own movement. It doesn't say 'runner' yet: a tap that
  // scrolls nothing starts no timer, and the ruler would then stop following its value.
  const takeOver = () => {
    mover.current = 'nobody';
  };
  // Counts from the prop, not from the offset. The mover is set first, so that the scroll which
  // follows isn't chosen again.
  const stepBy = (steps: number) => {
    mover.current = 'ruler';
    choose(scale.clamp(value + steps / 10));
  };
  const handlers = {
    onKeyDown(event: KeyboardEvent) {
      const steps = KEY_STEPS[event.key];
      if (steps === undefined) return;
      // Otherwise the arrow and page keys would scroll the page as well. Keys that aren't listed
      // have returned before this.
      event.preventDefault();
      stepBy(steps);
    },
    onMouseDown: takeOver,
    onWheel: takeOver,
  };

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
          aria-hidden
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
  // Whole numbers are found reliably because each value is rounded to tenths first.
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
 * Lies over the strip but lets touches through to it.
 */
const covering = { position: 'absolute', top: 0, bottom: 0, pointerEvents: 'none' } as const;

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
