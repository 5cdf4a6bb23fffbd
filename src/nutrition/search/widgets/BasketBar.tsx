import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton } from '@/shell/widgets/IconButton';
import { PinnedAction } from '@/shell/widgets/buttons/PinnedAction';

import { basketTitle, type BasketItem } from '../basket';

interface BasketBarProps {
  basket: readonly BasketItem[];
  /** The name of the section that it goes to. */
  slot: string;
  isLogging: boolean;
  onLog(): void;
  onClear(): void;
}

/** What waits to be logged, in one go. */
export const BasketBar = ({ basket, slot, isLogging, onLog, onClear }: BasketBarProps) => (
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
        <IconButton round icon="close" label="Empty the list" disabled={isLogging} onPress={onClear} />
      </View>
    }
  />
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  texts: { flex: 1 },
});
