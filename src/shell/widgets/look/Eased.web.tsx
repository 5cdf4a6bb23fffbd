import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import { duration as durations } from '../../theme';
import type { EasedProps, Span } from './Eased.types';
import { prefersReducedMotion } from './reducedMotion';

const curves = { cubic: 'cubic-bezier(0.33, 1, 0.68, 1)', quad: 'cubic-bezier(0.5, 1, 0.89, 1)' };

const between = ([start, end]: Span, at: number) => start + (end - start) * at;

/** None where it stands as it would by itself: browsers pay for each view that has one, also at rest. */
function transformAt(at: number, { translateX = [0, 0], translateY = [0, 0], scale = [1, 1] }: Partial<EasedProps>) {
  const [x, y, size] = [between(translateX, at), between(translateY, at), between(scale, at)];
  if (x === 0 && y === 0 && size === 1) return undefined;
  return { transform: [{ translateX: x }, { translateY: y }, { scale: size }] };
}

/** A view that moves between two ends. The browser does the moving, also while scripts are busy. */
export function Eased({ at, enters, duration = durations.fast, style, children, ...ends }: EasedProps) {
  const { opacity, translateX, translateY, scale, width } = ends;
  const view = useRef<View>(null);

  useLayoutEffect(() => {
    if (!enters) return;
    const element = view.current as unknown as HTMLElement;
    const start = {
      ...(opacity && { opacity: opacity[0] }),
      transform: `translate(${translateX?.[0] ?? 0}px, ${translateY?.[0] ?? 0}px) scale(${scale?.[0] ?? 1})`,
    };
    const fadesOnly = prefersReducedMotion();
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
        transformAt(at, ends),
      ]}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  moves: { transitionProperty: 'opacity, transform, width', transitionTimingFunction: 'ease-in-out' },
  fades: { transitionProperty: 'opacity' },
});
