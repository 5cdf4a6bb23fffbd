/*
 * Draws a coach's clients as chips in a row that scrolls sideways. It holds no state: the chosen
 * id comes in, a tap goes out through `onChoose`, and the owner of the fields decides what is
 * selected.
 */
import { ScrollView, StyleSheet } from 'react-native';

import { space } from '@/shell/theme';
import { Chip } from '@/shell/form';
import { AppText } from '@/shell/widgets/AppText';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';

import type { Client } from '../../records';

export interface ClientChipsProps {
  /** Undefined until somebody knows. */
  clients: readonly Client[] | undefined;
  chosen: number | null;
  onChoose(clientId: number): void;
}

export function ClientChips({ clients, chosen, onChoose }: ClientChipsProps) {
  // An empty list is an answer and undefined is the lack of one, so the two get different words.
  if (!clients?.length) {
    return (
      <AppText type="small" color="muted">
        {clients ? 'No active clients yet' : 'Your clients show up here once you are online.'}
      </AppText>
    );
  }
  // With `handled`, a tap on a chip counts even while the keyboard is open; by default it would
  // only close the keyboard.
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.scroller}
      contentContainerStyle={styles.chips}
    >
      {clients.map(({ id, username, avatarUrl }) => (
        <Chip
          key={id}
          label={username}
          picture={<CachedAvatar uri={avatarUrl} size={24} label={username} />}
          selected={id === chosen}
          onPress={() => onChoose(id)}
        />
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  // They scroll to the sheet's edges.
  scroller: { flexGrow: 0, marginHorizontal: -space.l },
  chips: { gap: space.s, paddingVertical: space.xs, paddingHorizontal: space.l },
});
