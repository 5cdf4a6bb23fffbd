import {
  cloneElement,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  type ReactElement,
} from 'react';
import { StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native';

import { color, duration, radius, shadow, space } from '../theme';
import { useHandler } from '../useHandler';
import { Button } from '../widgets/Button';
import { prefersReducedMotion } from '../widgets/look/reducedMotion';
import { Spinner } from '../widgets/Spinner';
import { arc } from '../widgets/look/spinnerArc';
import type { RefreshControlProps } from './RefreshControl.types';
import { splitScrollerStyle } from './splitScrollerStyle';
import { useRefreshing } from './useRefreshing';
import { PULL_TO_REFRESH, watchPull } from './watchPull';

const SIGN_SIZE = 40;
/** How far below its hidden place the sign waits for the fresh content. */
const REST = SIGN_SIZE + space.m;

/** Pull to refresh: with a finger, with the wheel, and with a button that shows itself to the keyboard. */
export function RefreshControl({
  onRefresh,
  refreshing: given,
  enabled = true,
  progressViewOffset = 0,
  tintColor = 'accent',
  style,
  children,
}: RefreshControlProps) {
  const { refreshing, refresh } = useRefreshing({ onRefresh, refreshing: given });
  const frame = useRef<View>(null);
  const sign = useRef<View>(null);
  const [hasFocus, setHasFocus] = useState(false);

  /** Follows the finger without React. */
  const showSign = (distance: number, isFollowing: boolean) => {
    const disc = sign.current as unknown as HTMLElement;
    const fadesOnly = prefersReducedMotion();
    disc.style.opacity = String(Math.min(1, distance / REST));
    disc.style.translate = `0 ${fadesOnly ? REST : Math.min(distance, PULL_TO_REFRESH)}px`;
    disc.style.transitionDuration = isFollowing ? '0ms' : `${duration.base}ms`;
    if (!fadesOnly) (disc.firstElementChild as HTMLElement).style.rotate = `${distance * 3}deg`;
  };
  useLayoutEffect(() => showSign(refreshing ? REST : 0, false), [refreshing]);

  const canRefresh = enabled && !refreshing;
  const start = () => {
    if (canRefresh) void refresh();
  };
  const isReady = useEffectEvent(() => canRefresh);
  const onPulled = useEffectEvent(start);
  useEffect(() => {
    const scroller = (frame.current as unknown as HTMLElement).lastElementChild as HTMLElement;
    return watchPull(scroller, {
      canRefresh: () => isReady(),
      onPull: (distance) => showSign(distance, distance > 0),
      onRefresh: () => onPulled(),
    });
  }, []);

  // A list draws itself again for every few rows that it scrolls by, and its control with it.
  const press = useHandler(start);
  const signs = useMemo(
    () => (
      <>
        <View
          ref={sign}
          role={refreshing ? 'progressbar' : undefined}
          aria-label={refreshing ? 'Refreshing' : undefined}
          style={[styles.sign, { top: progressViewOffset - SIGN_SIZE }]}
        >
          {refreshing ? <Spinner color={tintColor} /> : <View style={arc(20, tintColor)} />}
        </View>
        {enabled && (
          <View
            onFocus={() => setHasFocus(true)}
            onBlur={() => setHasFocus(false)}
            style={[styles.key, { top: progressViewOffset + space.s }, !hasFocus && styles.hidden]}
          >
            <Button label="Refresh" kind="quiet" size="small" onPress={press} />
          </View>
        )}
      </>
    ),
    [refreshing, progressViewOffset, tintColor, enabled, hasFocus, press],
  );

  const scroller = children as ReactElement<ViewProps>;
  const { around } = splitScrollerStyle(style);
  const { inside } = splitScrollerStyle(scroller.props.style);
  return (
    <View ref={frame} style={[styles.frame, around]}>
      {signs}
      {cloneElement(scroller, { style: [inside, styles.scroller] })}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flexGrow: 1, flexShrink: 1, overflow: 'hidden' },
  scroller: {
    flexGrow: 1,
    flexShrink: 1,
    // The page itself must not be pulled along.
    overscrollBehaviorY: 'contain',
    // Without a layer of its own the whole list is painted anew for every frame that it scrolls.
    willChange: 'scroll-position',
  } as ViewStyle,
  sign: {
    position: 'absolute',
    zIndex: 1,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    width: SIGN_SIZE,
    height: SIGN_SIZE,
    borderRadius: radius.pill,
    backgroundColor: color.raised,
    boxShadow: shadow.floating,
    opacity: 0,
    pointerEvents: 'none',
    transitionProperty: 'opacity, translate',
  } as ViewStyle,
  key: { position: 'absolute', zIndex: 2, alignSelf: 'center' },
  hidden: { opacity: 0, pointerEvents: 'none' },
});
