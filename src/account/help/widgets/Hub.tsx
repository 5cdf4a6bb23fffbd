/*
 * Draws a menu page from a list of entries: a header, and a card with one row for each entry. A
 * tap pushes the path of the entry, so going back from there returns to this menu, while the arrow
 * of the header leads up to the profile.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { type Href, useRouter } from 'expo-router';

import { goUp } from '@/shell/navigation';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space, surface } from '@/shell/theme';
import type { IconName } from '@/shell/widgets/Icon';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { MenuRow } from '../../widgets/MenuRow';

export interface HubEntry {
  icon: IconName;
  /**
   * Also the React key of the row, so it has to be unique within a menu.
   */
  title: string;
  description?: string;
  /**
   * Taken out of the entry before the rest is passed on: MenuRow gets icon, title and description,
   * and learns of the path only through onPress.
   */
  path: Href;
}

/** A menu below the profile's own. */
export function Hub({ title, entries }: { title: string; entries: readonly HubEntry[] }) {
  const router = useRouter();
  // Added as padding inside the scroll view, so the last row can be scrolled up from the lower
  // edge.
  const bottomSpace = useBottomSpace(space.xxxl);
  return (
    <View style={styles.screen}>
      <ScreenHeader title={title} onBack={() => goUp('/(tabs)/profile')} />
      <ScrollView contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        <View style={styles.card}>
          {entries.map(({ path, ...entry }) => (
            <MenuRow key={entry.title} {...entry} onPress={() => router.push(path)} />
          ))}
        </View>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { paddingTop: space.s, paddingHorizontal: space.l },
  card: {
    paddingVertical: space.s,
    paddingHorizontal: space.l,
    ...surface.card,
  },
});
