/*
 * Shows the title and the names of the basket above a button that logs it to the chosen section.
 * While logging runs, the button changes its label, both it and the clearing button are disabled,
 * and the draft note disappears, so the list cannot be emptied halfway from here.
 */
import { StyleSheet, View } from 'react-native';

import { DraftNote } from '@/shell/form';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton } from '@/shell/widgets/IconButton';
import { PinnedAction } from '@/shell/widgets/buttons/PinnedAction';

import { basketTitle, type BasketItem } from '../basket';
import type { useBasket } from '../useBasket';

interface BasketBarProps {
  /**
   * The names are joined in order on one line: Egg and Rice read “Egg · Rice”. A food that is in
   * twice is named twice.
   */
  basket: readonly BasketItem[];
  /**
   * Derived from what the hook returns, so the two cannot drift apart; only its type is imported.
   */
  kept: ReturnType<typeof useBasket>['kept'];
  /** The name of the section that it goes to. */
  slot: string;
  isLogging: boolean;
  onLog(): void;
  onClear(): void;
}

/** What waits to be logged, in one go. */
export const BasketBar = ({ basket, kept, slot, isLogging, onLog, onClear }: BasketBarProps) => (
  <PinnedAction
    label={isLogging ? 'Logging…' : `Log to ${slot}`}
    disabled={isLogging}
    onPress={onLog}
    above={
      <View style={styles.row}>
        <View style={styles.texts}>
          <AppText type="bodyStrong" numberOfLines={1}>
            {basketTitle(basket)}
          </AppText>
          <AppText type="caption" color="muted" numberOfLines={1}>
            {basket.map(({ name }) => name).join(' · ')}
          </AppText>
        </View>
        {!isLogging && <DraftNote of={kept} />}
        <IconButton round icon="close" label="Empty the list" disabled={isLogging} onPress={onClear} />
      </View>
    }
  />
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  texts: { flex: 1 },
});
