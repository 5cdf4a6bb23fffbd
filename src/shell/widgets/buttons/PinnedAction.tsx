import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, space } from '../../theme';
import { Button, type ButtonProps } from '../Button';
import { FooterFade } from '../look/FooterFade';
import { useInsets } from '../look/useInsets';

export interface PinnedActionProps extends Pick<ButtonProps, 'label' | 'onPress' | 'kind' | 'busy' | 'disabled'> {
  /** The tab bar stands below it, so that the phone's own edge doesn't matter. */
  aboveTabs?: boolean;
  /** Stands between the content and the button, such as what went wrong. */
  above?: ReactNode;
  /** A quieter way on. */
  below?: ReactNode;
}

/** The one action of a screen, which stays at its bottom while the list above scrolls under it. */
export function PinnedAction({ aboveTabs, above, below, ...button }: PinnedActionProps) {
  const insets = useInsets();
  return (
    <View style={[styles.bar, { paddingBottom: (aboveTabs ? 0 : insets.bottom) + space.m }]}>
      <FooterFade />
      {above}
      <Button {...button} size="large" stretch />
      {below}
    </View>
  );
}

const styles = StyleSheet.create({
  // Opaque: a disabled button would let the list shine through.
  bar: { gap: space.s, paddingHorizontal: space.l, paddingTop: space.xs, backgroundColor: color.ground },
});
