/*
 * Draws one line of a menu: an icon, a title with an optional description, a count and an arrow.
 * It keeps no state, and a press goes straight to the parent.
 */
import { StyleSheet, View } from 'react-native';

import { radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Badge } from '@/shell/widgets/signs/Badge';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

export interface MenuRowProps {
  icon: IconName;
  title: string;
  /**
   * Undefined and empty text both leave the line out, and the title then stands alone.
   */
  description?: string;
  /** How many things wait there. */
  count?: number;
  /**
   * Covers the whole row, whose spoken name adds the count when it is above zero: "Requests, 3
   * new", but plain "Requests" for 0.
   */
  onPress(): void;
}

/** Leads on from a menu. Several stand in a card, without lines between them. */
export const MenuRow = ({ icon, title, description, count = 0, onPress }: MenuRowProps) => (
  <Touchable role="link" aria-label={count > 0 ? `${title}, ${count} new` : title} onPress={onPress} style={styles.row}>
    <Icon name={icon} color="soft" />
    <View style={styles.texts}>
      <AppText type="bodyStrong">{title}</AppText>
      {description && (
        <AppText type="caption" color="muted">
          {description}
        </AppText>
      )}
    </View>
    <Badge count={count} ground="card" />
    <Icon name="chevron-right" size={size.iconMedium} color="muted" />
  </Touchable>
);

/**
 * The texts take the free width, which keeps the badge and arrow at the end of the row.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.l,
    minHeight: 60,
    paddingVertical: space.s,
    borderRadius: radius.inner,
  },
  texts: { flex: 1 },
});
