/*
 * Places a view between two ends according to `at`, and leaves the way there to CSS transitions.
 * An entrance is separate: it is played once on mount through the element's own `animate`. Where
 * reduced motion is preferred, only the opacity is eased, and position, scale and width change at
 * once.
 */
import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import { duration as durations } from '../theme';
import type { EasedProps, Span } from './Eased.types';
import { prefersReducedMotion } from './reducedMotion';

/**
 * Both start fast and slow down towards the end.
 */
const curves = { cubic: 'cubic-bezier(0.33, 1, 0.68, 1)', quad: 'cubic-bezier(0.5, 1, 0.89, 1)' };

/**
 * For the span [1, 0.75], 0 gives 1, 0.5 gives 0.875 and 1 gives 0.75.
 */
const between = ([start, end]: Span, at: number) => start + (end - start) * at;

/** A view that moves between two ends. The browser does the moving, also while scripts are busy. */
export function Eased({ at, enters, duration = durations.fast, style, children, ...ends }: EasedProps) {
  const { opacity, translateX, translateY, scale, width } = ends;
  const view = useRef<View>(null);

  // A layout effect runs before the browser paints, so the view isn't seen at its end before it
  // enters.
  useLayoutEffect(() => {
    if (!enters) return;
    const element = view.current as unknown as HTMLElement;
    const start = {
      ...(opacity && { opacity: opacity[0] }),
      transform: `translate(${translateX?.[0] ?? 0}px, ${translateY?.[0] ?? 0}px) scale(${scale?.[0] ?? 1})`,
    };
    const fadesOnly = prefersReducedMotion();
    // The empty last keyframe stands for the element's own style, so the entrance ends wherever
    // `at` has put the view. Where there is no `animate`, the view is simply there.
    element.animate?.(fadesOnly ? { opacity: [0, 1] } : [start, {}], {
      duration: fadesOnly ? durations.fast : duration,
      easing: curves[enters],
    });
    // It enters once: later values are changes.
    // eslint-disable-next-line react-hooks/exhaustive-deps
  }, []);

  return (
    <View
      ref={view}
      style={[
        style,
        styles.moves,
        prefersReducedMotion() && styles.fades,
        { transitionDuration: `${duration}ms` },
        opacity && { opacity: between(opacity, at) },
        width && { width: `${between(width, at)}%` },
        (translateX || translateY || scale) && {
          transform: [
            { translateX: translateX ? between(translateX, at) : 0 },
            { translateY: translateY ? between(translateY, at) : 0 },
            { scale: scale ? between(scale, at) : 1 },
          ],
        },
      ]}
    >
      {children}
    </View>
  );
}

/**
 * `fades` has to follow `moves` in the style list to narrow what is eased.
 */
const styles = StyleSheet.create({
  moves: { transitionProperty: 'opacity, transform, width', transitionTimingFunction: 'ease-in-out' },
  fades: { transitionProperty: 'opacity' },
});
