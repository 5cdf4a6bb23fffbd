/*
 * Draws one section's button in the tab bar, with its icon and an unread count. The count reaches
 * the plain button as a number, so the badge and the spoken label can't differ.
 */
import { StyleSheet, View } from 'react-native';

import type { TabBadge } from '../registry';
import { radius } from '../theme';
import { Badge } from '../widgets/signs/Badge';
import { Icon } from '../widgets/Icon';
import { Touchable } from '../widgets/Touchable';
import type { BarEntry } from './barEntries';

interface BarButtonProps {
  entry: BarEntry;
  isCurrent: boolean;
  onPress(): void;
}

export function BarButton({ entry, isCurrent, onPress, count = 0 }: BarButtonProps & { count?: number }) {
  return (
    <Touchable
      role="tab"
      aria-selected={isCurrent}
      aria-label={count > 0 ? `${entry.label}, ${count} unread` : entry.label}
      onPress={onPress}
      style={styles.button}
    >
      <View>
        <Icon name={entry.icon} color={isCurrent ? 'accent' : 'muted'} />
        <View style={styles.badge}>
          <Badge count={count} ground="raised" />
        </View>
      </View>
    </Touchable>
  );
}

/**
 * `useCount` is a hook and can't be called on a condition, so a button with a badge is a component
 * of its own. When a badge joins or goes, React mounts the other kind afresh.
 */
export function BadgedBarButton({ badge, ...button }: BarButtonProps & { badge: TabBadge }) {
  return <BarButton {...button} count={badge.useCount()} />;
}

/**
 * The badge's box has its middle at 4 + 41 / 2 = 24.5 from the left, whatever the count's width.
 */
const styles = StyleSheet.create({
  button: { flex: 1, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  // Around a fixed middle, so that a long count covers as much of the icon as it leaves free beside it.
  badge: { position: 'absolute', left: 4, width: 41, top: -6, alignItems: 'center' },
});
