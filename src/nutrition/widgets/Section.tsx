import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

interface SectionProps {
  title: string;
  /** Stands at the end of the title's row, and makes it no higher. */
  beside?: ReactNode;
  /** Says what it is good for. */
  text?: string;
  /** Large where it has parts with headings of their own, whose level is 3. */
  isLarge?: boolean;
  level?: 2 | 3;
  children: ReactNode;
}

/** A part of a long form, on the bare ground. */
export const Section = ({ title, beside, text, isLarge, level = 2, children }: SectionProps) => (
  <View style={isLarge ? styles.large : styles.section}>
    <View style={styles.texts}>
      <AppText type={isLarge ? 'head' : 'over'} color={isLarge ? 'text' : 'muted'} role="heading" aria-level={level}>
        {title}
      </AppText>
      {beside && <View style={styles.beside}>{beside}</View>}
      {text && (
        <AppText type="small" color="soft">
          {text}
        </AppText>
      )}
    </View>
    {children}
  </View>
);

const styles = StyleSheet.create({
  section: { gap: space.m },
  large: { gap: space.l },
  texts: { gap: space.xs },
  // As high as the title beside it, whose middle is that of what stands here.
  beside: { position: 'absolute', top: 0, right: 0, height: 24, justifyContent: 'center' },
});
