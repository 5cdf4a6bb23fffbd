import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, type IconName } from '@/shell/widgets/Icon';

export interface PanelCardProps {
  icon: IconName;
  title: string;
  children: ReactNode;
}

/** A panel of Home: what it is about, then one large thing. */
export const PanelCard = ({ icon, title, children }: PanelCardProps) => (
  <View style={styles.card}>
    <View style={styles.head}>
      <Icon name={icon} size={size.iconMedium} color="muted" />
      <AppText type="over" color="soft" role="heading" aria-level={2} numberOfLines={1}>
        {title}
      </AppText>
    </View>
    {children}
  </View>
);

const styles = StyleSheet.create({
  card: { gap: space.m, padding: space.l, borderRadius: radius.card, backgroundColor: color.card },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
});
