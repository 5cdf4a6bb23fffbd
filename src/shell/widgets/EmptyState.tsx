/*
 * Fills the place of missing content with an icon, a title and, where given, a message and a
 * column of buttons. Each button gives a haptic and then runs its action. `compact` takes smaller
 * measures throughout for the same layout, and `isLocked` changes only the icon's ring.
 */
import { StyleSheet, View } from 'react-native';

import { hapticImpact } from '../haptics';
import { size, space } from '../theme';
import { AppText } from './AppText';
import type { IconName } from './Icon';
import { IconRing } from './signs/IconRing';
import { PillButton, pillLooks } from './buttons/PillButton';

export interface EmptyStateAction {
  /** Different for each action of one panel. */
  label: string;
  icon?: IconName;
  onPress(): void;
  /** The first action is, unless it says otherwise. */
  primary?: boolean;
}

export interface EmptyStateProps {
  icon?: IconName;
  title: string;
  /**
   * An empty string counts as none. The double negation keeps the string itself from being
   * rendered into the `View`, where React Native allows no bare text.
   */
  message?: string;
  /**
   * None, or an empty list, leaves out the whole block with its margin.
   */
  actions?: readonly EmptyStateAction[];
  /** For inside a card. */
  compact?: boolean;
  /** There is something, but not for this viewer. */
  isLocked?: boolean;
}

/**
 * An action's own `primary` wins over its place. If the second says true and the first says
 * nothing, both are solid; the first gives it up only by saying false.
 */
const looks = { primary: pillLooks.solid, other: { ...pillLooks.line, iconInk: 'accent' } } as const;

/** Stands where a list has nothing to show, or couldn't be loaded, and leads on. */
export function EmptyState({ icon = 'creation', title, message, actions = [], compact, isLocked }: EmptyStateProps) {
  return (
    <View style={[styles.panel, compact && styles.compact]}>
      <IconRing icon={icon} size={compact ? 26 : 34} isUnlit={isLocked} />
      <AppText type="head" role="heading" align="center" style={[styles.title, compact && styles.compactTitle]}>
        {title}
      </AppText>
      {!!message && (
        <AppText color="soft" align="center" style={styles.message}>
          {message}
        </AppText>
      )}
      {actions.length > 0 && (
        <View style={[styles.actions, compact && styles.compactActions]}>
          {actions.map((action, index) => (
            <PillButton
              key={action.label}
              label={action.label}
              icon={action.icon}
              look={(action.primary ?? index === 0) ? looks.primary : looks.other}
              height={compact ? size.buttonMedium : size.buttonLarge}
              type={compact ? 'actionMedium' : 'actionLarge'}
              side={space.xl}
              stretch
              onPress={() => {
                // Goes first and isn't waited for, so the press is felt even if the action leads
                // to another screen or throws.
                hapticImpact();
                action.onPress();
              }}
            />
          ))}
        </View>
      )}
    </View>
  );
}

/**
 * The compact styles are laid over the normal ones and change only vertical distances.
 */
const styles = StyleSheet.create({
  panel: { alignItems: 'center', paddingVertical: 44, paddingHorizontal: space.l },
  compact: { paddingVertical: 22 },
  title: { maxWidth: '100%', marginTop: 20 },
  compactTitle: { marginTop: space.m },
  message: { maxWidth: 300, marginTop: 6 },
  actions: { alignSelf: 'center', width: '100%', maxWidth: 340, gap: 10, marginTop: space.xl },
  compactActions: { marginTop: space.l },
});
