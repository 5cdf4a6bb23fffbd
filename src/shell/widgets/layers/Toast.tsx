import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';

import { useBottomSpace } from '../../useBottomSpace';
import { color, maxAppWidth, radius, shadow, size, space } from '../../theme';
import { AppText } from '../AppText';
import { Eased } from '../look/Eased';
import { PillButton } from '../buttons/PillButton';

export interface ToastProps {
  text: string;
  action?: { label: string; onPress(): void };
  durationMs?: number;
  /** Its time is up: take it away. */
  onEnd(): void;
}

/** Tells in passing what went wrong. It floats at the bottom of what it is put into, above the tab bar. */
export const Toast = (toast: ToastProps) => (
  <View style={[styles.place, { bottom: useBottomSpace(space.l) }]}>
    <ToastCard {...toast} />
  </View>
);

/** The same where a screen has a better place for it. */
export function ToastCard({ text, action, durationMs = 3000, onEnd }: ToastProps) {
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    const timer = setTimeout(() => end(), durationMs);
    return () => clearTimeout(timer);
  }, [text, durationMs]);

  return (
    <Eased at={1} enters="cubic" opacity={[0, 1]} translateY={[space.s, 0]} style={styles.toast}>
      <AppText type="small" role="alert" accessibilityLiveRegion="assertive" numberOfLines={2} style={styles.text}>
        {text}
      </AppText>
      {action && (
        <View style={styles.action}>
          <PillButton {...action} look={look} height={size.buttonSmall} type="actionSmall" side={space.s} />
        </View>
      )}
    </Eased>
  );
}

const look = { ground: 'transparent', ink: 'accent' } as const;

const styles = StyleSheet.create({
  place: { position: 'absolute', left: space.l, right: space.l, alignItems: 'center', pointerEvents: 'box-none' },
  toast: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    width: '100%',
    maxWidth: maxAppWidth - 2 * space.l,
    minHeight: 48,
    paddingVertical: space.s,
    paddingHorizontal: space.l,
    borderRadius: radius.inner,
    backgroundColor: color.high,
    boxShadow: shadow.floating,
  },
  text: { flex: 1 },
  // Its label ends where the toast's text would.
  action: { marginRight: -space.s },
});
