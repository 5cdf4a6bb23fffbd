/*
 * Lays out a recovery form as one page: icon, heading and explanation centred at the top, and the
 * caller's children below them. Both SetupRecovery and UnlockRecovery are built on it, so they
 * share one look. It keeps no state and knows nothing of what the form does.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { FormScroller } from '@/shell/form/FormScroller';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import type { IconName } from '@/shell/widgets/Icon';
import { IconRing } from '@/shell/widgets/signs/IconRing';

export interface PromptPageProps {
  icon: IconName;
  /** There are messages, but not for this device yet. */
  isLocked?: boolean;
  title: string;
  text: string;
  /**
   * Stands in the same scroller as the head, so a long form moves together with its title.
   */
  children: ReactNode;
}

/** What is asked, and why; below it the answers. */
export function PromptPage({ icon, isLocked, title, text, children }: PromptPageProps) {
  // Comes from a hook at render time, so it is merged over the static content style instead of
  // standing in it.
  const bottomSpace = useBottomSpace(space.xl);
  return (
    <View style={styles.page}>
      <FormScroller contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        <View style={styles.head}>
          <IconRing icon={icon} isUnlit={isLocked} />
          <AppText type="head" role="heading" aria-level={2} align="center">
            {title}
          </AppText>
          <AppText color="soft" align="center">
            {text}
          </AppText>
        </View>
        {children}
      </FormScroller>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { gap: space.l, paddingTop: space.l, paddingHorizontal: space.l },
  head: { alignItems: 'center', gap: space.s, paddingHorizontal: space.s, paddingBottom: space.s },
});
