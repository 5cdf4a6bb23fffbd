/*
 * Draws one row of the customizing list: icon, label and the buttons that move or hide the panel.
 * It reads and changes the preferences store directly, so the list passes it nothing but the key.
 * The parts come in a fragment, which leaves it to the parent to place them side by side.
 */
import { StyleSheet, View } from 'react-native';

import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';

import { optionOf, type HomePanelKey } from './panels';
import { useHomePrefsStore } from './store';

/** A panel that can be moved and hidden. */
export function PanelRow({ panel }: { panel: HomePanelKey }) {
  // Selects a yes or no instead of the whole list, so the row depends on its own panel only.
  const isHidden = useHomePrefsStore((store) => store.hidden.includes(panel));
  // Actions are fetched without subscribing, as the row shows nothing of them. At either end of
  // the list `moveBy` finds the order unchanged and saves nothing, so the arrows need no disabled
  // state.
  const { moveBy, toggle } = useHomePrefsStore.getState();
  // The label also goes into the buttons' names, which would otherwise be the same in each row.
  const { icon, label } = optionOf(panel);
  return (
    <>
      <Icon name={icon} size={size.iconMedium} color={isHidden ? 'faint' : 'soft'} />
      <AppText type="bodyStrong" color={isHidden ? 'muted' : 'text'} numberOfLines={2} style={styles.label}>
        {label}
      </AppText>
      <View style={styles.buttons}>
        <IconButton icon="chevron-up" label={`Move ${label} up`} onPress={() => moveBy(panel, -1)} />
        <IconButton icon="chevron-down" label={`Move ${label} down`} onPress={() => moveBy(panel, 1)} />
        <IconButton
          icon={isHidden ? 'eye-off-outline' : 'eye-outline'}
          label={`${isHidden ? 'Show' : 'Hide'} ${label}`}
          size={22}
          color={isHidden ? 'muted' : 'soft'}
          onPress={() => toggle(panel)}
        />
      </View>
    </>
  );
}

/**
 * The label takes the width that is left, which pushes the buttons to the right edge.
 */
const styles = StyleSheet.create({
  label: { flex: 1, marginLeft: space.m },
  buttons: { flexDirection: 'row', marginRight: -space.s },
});
