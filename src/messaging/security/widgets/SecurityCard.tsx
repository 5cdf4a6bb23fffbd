/*
 * Gives the security cards their common frame, and a box for codes and fingerprints that can be
 * selected for copying. A card that calls for action gets a coloured border; the rest of its props
 * go on to Card unchanged.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';
import type { IconName } from '@/shell/widgets/Icon';

interface SecurityCardProps {
  icon: IconName;
  title: string;
  /** For what the user has to do now: lit, or a warning. */
  calls?: 'accent' | 'warn';
  children: ReactNode;
}

/**
 * The value of `calls` is also the name of a style, so both have to change together. Without it no
 * style is passed.
 */
export const SecurityCard = ({ calls, ...card }: SecurityCardProps) => (
  <Card isNamed style={calls && [styles.calls, styles[calls]]} {...card} />
);

/** Digits to compare or to write down. */
export const Digits = ({ children, isLarge }: { children: string; isLarge?: boolean }) => (
  <View style={styles.digits}>
    <AppText type={isLarge ? 'figureS' : 'small'} color={isLarge ? 'text' : 'soft'} align="center" selectable>
      {children}
    </AppText>
  </View>
);

const styles = StyleSheet.create({
  calls: { borderWidth: 1 },
  accent: { borderColor: color.accentLine },
  warn: { borderColor: color.warn },
  digits: { padding: space.m, borderRadius: radius.inner, backgroundColor: color.control },
});
