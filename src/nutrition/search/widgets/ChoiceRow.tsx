/*
 * Draws one choice as a pressable row and gives lists a key for it. A press chooses it, and a long
 * press opens the menu where its kind has one. The name comes from the record, the caption from
 * describe, and the kind decides on the menu, the pending mark and the icon at the end.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { disabledOpacity, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, iconNamed } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import { describe, type Choice } from '../choices';
import { FoodPicture } from './FoodPicture';

export interface ChoiceActions {
  onChoose(choice: Choice): void;
  /** What else one may do with something of the vault. */
  onMenu(choice: Choice): void;
  /** While the basket is being logged. */
  disabled: boolean;
}

/** For lists of rows. */
export const keyOf = ({ kind, record }: Choice, index: number): string =>
  `${kind} ${'id' in record ? record.id : index}`;

/**
 * Memoised by shallow comparison: a row renders again when its choice or a handler is a new
 * object, so the saving depends on callers that keep their handlers stable.
 */
export const ChoiceRow = memo(function ChoiceRow({
  choice,
  onChoose,
  onMenu,
  disabled,
}: ChoiceActions & { choice: Choice }) {
  const { kind, record } = choice;
  const { icon, line } = describe(choice);
  // A record with an icon of its own puts that first; the one from describe is handed over as the
  // other pick.
  const chosen = 'icon' in record ? iconNamed(record.icon, icon) : icon;
  // Has to agree with the kinds that useVaultMenu handles: saved, template and recipe.
  const hasMenu = kind !== 'food' && kind !== 'recent';
  // Dims the row and adds a clock, but a pending meal can still be chosen.
  const isPending = kind === 'saved' && record.pending;
  return (
    <Touchable
      role="button"
      aria-label={`${record.name}, ${line}`}
      disabled={disabled}
      onPress={() => onChoose(choice)}
      onLongPress={hasMenu ? () => onMenu(choice) : undefined}
      style={[styles.row, isPending && styles.pending, disabled && styles.off]}
    >
      <FoodPicture uri={'imageUrl' in record ? record.imageUrl : undefined} icon={chosen} />
      <View style={styles.texts}>
        <AppText type="bodyStrong" numberOfLines={1}>
          {record.name}
        </AppText>
        <AppText type="caption" color="muted" numberOfLines={1}>
          {line}
        </AppText>
      </View>
      {isPending && <Icon name="clock-outline" size={13} color="soft" />}
      {kind === 'food' ? (
        <Icon name="chevron-right" size={size.iconMedium} color="muted" />
      ) : (
        <Icon name="plus" size={size.iconMedium} color="accent" />
      )}
    </Touchable>
  );
});

/**
 * When a row is both pending and disabled, the opacity of off wins, as it comes last in the style
 * array.
 */
const styles = StyleSheet.create({
  off: { opacity: disabledOpacity },
  pending: { opacity: 0.6 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 60,
    paddingHorizontal: space.l,
    borderRadius: radius.inner,
  },
  texts: { flex: 1, gap: 2 },
});
