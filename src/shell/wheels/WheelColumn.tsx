/*
 * Shows a column of numbers whose middle row is the chosen one, the offset being the index times
 * the row height. A scroll that comes to rest goes through `settle`, while keys, mouse wheel and
 * accessibility actions call `choose` with an index counted from the present value. Either way the
 * new value is reported and comes back as a prop. The effect then scrolls to it, unless `resting`
 * says that the wheel is there already.
 */
import { useEffect, useRef, useState, type KeyboardEvent } from 'react';
import { StyleSheet, View, type NativeScrollEvent, type NativeSyntheticEvent, type ScrollView } from 'react-native';

import { twoDigits } from '@/core/numbers';

import { hapticSelection } from '../haptics';
import { color, radius, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { gradient } from '../widgets/look/gradient';
import { inkValue, type Ink } from '../widgets/look/ink';
import { SnapScroller } from '../gestures/SnapScroller';
import { useWheelSteps } from './useWheelSteps';

export interface WheelColumnProps {
  /** What is chosen here, for a screen reader. */
  label: string;
  /**
   * No number may occur twice, since each is a React key and `indexOf` finds only the first. The
   * first and last are given to screen readers as the least and the greatest.
   */
  values: readonly number[];
  /** None is marked when it isn't among the values. */
  value: number;
  /** The wheel has come to rest at another value. */
  onChange(value: number): void;
  /** Small, after each value. */
  suffix?: string;
  /** What it stands on, into which the values fade. */
  ground?: Ink;
}

const ROW = 38;
/**
 * In rows, and the list runs downwards, so the down key leads to the next value. Home and End rely
 * on the limits in `choose`.
 */
const KEY_STEPS: Readonly<Record<string, number>> = {
  ArrowUp: -1,
  ArrowLeft: -1,
  ArrowDown: 1,
  ArrowRight: 1,
  PageUp: -5,
  PageDown: 5,
  Home: -Infinity,
  End: Infinity,
};

/** A wheel of numbers, three of them in sight: for thumb, mouse and keys. It follows a value that changes elsewhere. */
export function WheelColumn({ label, values, value, onChange, suffix = '', ground = 'card' }: WheelColumnProps) {
  const index = values.indexOf(value);
  // A value that isn't in the list gives -1: the wheel then stands at the first row, and steps are
  // counted from there.
  const wanted = Math.max(0, index);
  const scroller = useRef<ScrollView>(null);
  const [start] = useState({ x: 0, y: wanted * ROW });
  // The row where the wheel stands or was last sent, which can differ from `wanted` until the next
  // render.
  const resting = useRef(wanted);

  // Without a dependency list it runs after each render, so it also takes back a row that the
  // parent didn't accept. If the wheel settled at row 6 and the value stays at row 4, the next
  // render scrolls to 4 × 38 = 152.
  useEffect(() => {
    if (resting.current === wanted) return;
    resting.current = wanted;
    scroller.current?.scrollTo({ y: wanted * ROW, animated: false });
  });

  // Tells whether the value changed, which `useWheelSteps` needs to know at either end of the
  // list. An empty list yields undefined here, and nothing is reported.
  const choose = (next: number) => {
    const chosen = values[Math.max(0, Math.min(values.length - 1, next))];
    if (chosen === undefined || chosen === value) return false;
    hapticSelection();
    onChange(chosen);
    return true;
  };
  const settle = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const next = Math.round(nativeEvent.contentOffset.y / ROW);
    // Noted before `choose`, so that the render which follows finds the wheel in place. An offset
    // of 167 is 4.39 rows and counts as row 4; one beyond the ends counts as the end.
    resting.current = Math.max(0, Math.min(values.length - 1, next));
    choose(next);
  };

  const frame = useRef<View>(null);
  useWheelSteps(frame, { rowHeight: ROW, onStep: (rows) => choose(wanted + rows) });
  const keys = {
    onKeyDown(event: KeyboardEvent) {
      const rows = KEY_STEPS[event.key];
      if (rows === undefined) return;
      event.preventDefault();
      choose(wanted + rows);
    },
  };

  return (
    <View
      {...keys}
      ref={frame}
      accessible
      role="slider"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={values[0]}
      aria-valuemax={values.at(-1)}
      aria-valuenow={value}
      aria-valuetext={`${value}${suffix}`}
      accessibilityActions={[{ name: 'decrement' }, { name: 'increment' }]}
      onAccessibilityAction={({ nativeEvent }) => choose(wanted + (nativeEvent.actionName === 'increment' ? 1 : -1))}
      style={styles.column}
    >
      <SnapScroller
        ref={scroller}
        aria-hidden
        tabIndex={-1}
        snapToInterval={ROW}
        contentOffset={start}
        onMomentumScrollEnd={settle}
        contentContainerStyle={styles.rows}
      >
        {values.map((one) => (
          <View key={one} style={styles.row}>
            <AppText type={one === value ? 'figureS' : 'body'} color={one === value ? 'accent' : 'muted'}>
              {twoDigits(one)}
            </AppText>
            <AppText type="caption" color="muted">
              {suffix}
            </AppText>
          </View>
        ))}
      </SnapScroller>
      <View style={[styles.fade, styles.top, gradient(`to bottom, ${inkValue(ground)}, ${color.transparent}`)]} />
      <View style={[styles.fade, styles.bottom, gradient(`to top, ${inkValue(ground)}, ${color.transparent}`)]} />
      <View style={styles.middle} />
    </View>
  );
}

/**
 * The fades and the middle frame lie over the rows without catching touches.
 */
const covering = { position: 'absolute', left: 0, right: 0, pointerEvents: 'none' } as const;

const styles = StyleSheet.create({
  column: { flex: 1, height: 3 * ROW, borderRadius: radius.field },
  // An empty row at each end, so that the first and the last value reach the middle.
  rows: { paddingVertical: ROW },
  row: { height: ROW, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.xs },
  fade: { ...covering, height: ROW * 0.75 },
  top: { top: 0 },
  bottom: { bottom: 0 },
  middle: {
    ...covering,
    top: ROW,
    height: ROW,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderColor: color.outline,
  },
});
