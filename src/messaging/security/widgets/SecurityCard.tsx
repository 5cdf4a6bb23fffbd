import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, type IconName } from '@/shell/widgets/Icon';

interface SecurityCardProps {
  icon: IconName;
  title: string;
  /** For what the user has to do now: lit, or a warning. */
  calls?: 'accent' | 'warn';
  children: ReactNode;
}

export const SecurityCard = ({ icon, title, calls, children }: SecurityCardProps) => (
  <View style={[styles.card, calls && styles[calls]]}>
    <View style={styles.head}>
      <Icon name={icon} color={calls ?? 'accent'} />
      <AppText type="head" role="heading" aria-level={3} style={styles.title}>
        {title}
      </AppText>
    </View>
    {children}
  </View>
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
  card: {
    gap: space.m,
    padding: space.l,
    borderWidth: 1,
    borderColor: color.card,
    borderRadius: radius.card,
    backgroundColor: color.card,
  },
  accent: { borderColor: color.accentLine },
  warn: { borderColor: color.warn },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  title: { flex: 1 },
  digits: { padding: space.m, borderRadius: radius.inner, backgroundColor: color.control },
});
