import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

export interface PanelCardProps {
  icon?: IconName;
  title: string;
  /** The whole card is then the target. It leads on, unless it opens and closes. */
  onPress?(): void;
  isOpen?: boolean;
  /** At the end of the title's line. */
  action?: ReactNode;
  children: ReactNode;
}

/** What it is about, then one large thing. */
export function PanelCard({ icon, title, onPress, isOpen, action, children }: PanelCardProps) {
  const chevron = isOpen === undefined ? 'chevron-right' : isOpen ? 'chevron-up' : 'chevron-down';
  const content = (
    <>
      <View style={styles.head}>
        {icon && <Icon name={icon} size={size.iconMedium} color="muted" />}
        <AppText type="over" color="soft" role="heading" aria-level={2} numberOfLines={1} style={styles.title}>
          {title}
        </AppText>
        {action}
        {onPress && <Icon name={chevron} size={size.iconMedium} color="muted" />}
      </View>
      {children}
    </>
  );
  if (!onPress) return <View style={styles.card}>{content}</View>;
  return (
    <Touchable
      role={isOpen === undefined ? 'link' : 'button'}
      aria-expanded={isOpen}
      onPress={onPress}
      style={styles.card}
    >
      {content}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.m, padding: space.l, borderRadius: radius.card, backgroundColor: color.card },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  title: { flex: 1 },
});
