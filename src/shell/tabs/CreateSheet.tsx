/*
 * Lays out the choices of the Create sheet as cards, in the order they are given. It keeps no
 * state and decides nothing: a press hands the whole action to its owner.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Icon } from '../widgets/Icon';
import { Sheet } from '../widgets/layers/Sheet';
import { Touchable } from '../widgets/Touchable';
import type { CreateAction } from './createActions';

/**
 * Choosing doesn't close the sheet by itself: `onChoose` has to see to that, as `CreateMenu` does
 * by calling its `onClose` first.
 */
interface CreateSheetProps {
  actions: CreateAction[];
  onChoose(action: CreateAction): void;
  onClose(): void;
}

/** Mount it only while it is open. */
export function CreateSheet({ actions, onChoose, onClose }: CreateSheetProps) {
  return (
    <Sheet title="Create" onClose={onClose}>
      <View style={styles.cards}>
        {actions.map((action) => (
          <Touchable
            key={action.key}
            role="button"
            aria-label={action.label}
            onPress={() => onChoose(action)}
            style={styles.card}
          >
            <View style={styles.disc}>
              <Icon name={action.icon} size={22} color="accent" />
            </View>
            <AppText type="bodyStrong">{action.label}</AppText>
          </Touchable>
        ))}
      </View>
    </Sheet>
  );
}

/**
 * Two cards of 48% fit in a row as long as the gap takes no more than the 4% left; a third wraps.
 * They grow to fill the row, but at most to 49%, so that a last card on its own keeps the size of
 * the others.
 */
const styles = StyleSheet.create({
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s, paddingBottom: 36 },
  card: {
    width: '48%',
    flexGrow: 1,
    maxWidth: '49%',
    gap: 10,
    padding: 14,
    borderRadius: radius.card,
    backgroundColor: color.control,
  },
  disc: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.accentGround,
  },
});
