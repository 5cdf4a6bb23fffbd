/*
 * Lists actions in a sheet, one touchable row for each, in the order given. A press first closes
 * the sheet, unless the action keeps it open, and then runs the action. The sheet holds no state:
 * whether it is there is up to its owner, who hears of the closing through `onClose`.
 */
import { StyleSheet, View } from 'react-native';

import { color, disabledOpacity, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { Sheet } from '@/shell/widgets/Sheet';
import { Touchable } from '@/shell/widgets/Touchable';

export interface SheetAction {
  /**
   * Also the row's React key, so no two actions of one sheet may share it.
   */
  label: string;
  icon: IconName;
  onPress(): void;
  /**
   * Dims the whole row and is handed to `Touchable` too.
   */
  disabled?: boolean;
  /** For what can't be taken back. */
  isDangerous?: boolean;
  /** Leaves the sheet open, for what is pressed again and again. */
  staysOpen?: boolean;
}

export interface ActionsSheetProps {
  title: string;
  actions: readonly SheetAction[];
  onClose(): void;
}

/** What can be done with a thing, one below the other. Mount it only while it is open. */
export const ActionsSheet = ({ title, actions, onClose }: ActionsSheetProps) => (
  <Sheet title={title} onClose={onClose}>
    {actions.map(({ label, icon, onPress, disabled, isDangerous, staysOpen }) => (
      <Touchable
        key={label}
        role="button"
        disabled={disabled}
        onPress={() => {
          // Closing comes first: if the action opens something through the same state of the
          // owner, a later `onClose` would take it away again.
          if (!staysOpen) onClose();
          onPress();
        }}
        style={[styles.row, disabled && styles.off]}
      >
        <View style={[styles.icon, isDangerous && styles.danger]}>
          <Icon name={icon} size={size.iconMedium} color={isDangerous ? 'bad' : 'text'} />
        </View>
        <AppText type="bodyStrong" color={isDangerous ? 'bad' : 'text'}>
          {label}
        </AppText>
      </Touchable>
    ))}
  </Sheet>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: size.buttonLarge },
  off: { opacity: disabledOpacity },
  icon: {
    width: size.headerButton,
    height: size.headerButton,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.inner,
    backgroundColor: color.control,
  },
  danger: { backgroundColor: color.badGround },
});
