/*
 * Puts a small heading with optional links above its content, so that the parts of the screen look
 * alike.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

export interface SectionProps {
  title: string;
  /** Stand beside the title. */
  links?: ReactNode;
  children: ReactNode;
}

export const Section = ({ title, links, children }: SectionProps) => (
  <View style={styles.section}>
    <View style={styles.head}>
      <AppText type="over" color="muted" role="heading" aria-level={2} style={styles.title}>
        {title}
      </AppText>
      {links}
    </View>
    {children}
  </View>
);

/**
 * The minimum height keeps heads equally tall with and without links, and the stretching title
 * pushes the links to the far end.
 */
const styles = StyleSheet.create({
  section: { gap: space.s },
  head: { flexDirection: 'row', alignItems: 'center', minHeight: size.buttonSmall },
  title: { flex: 1 },
});
