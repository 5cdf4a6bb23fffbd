/*
 * Shows the countries as a sideways scrolling row of chips and reports the pressed one. The choice
 * belongs to the parent, which also decides what a second press on the same chip means.
 */
import { ScrollView, StyleSheet } from 'react-native';

import { Chip } from '@/shell/form';
import { space } from '@/shell/theme';

interface CountryChipsProps {
  countries: readonly string[];
  /**
   * A value that is not among the countries leaves every chip unselected.
   */
  chosen: string;
  onPress(country: string): void;
}

export const CountryChips = ({ countries, chosen, onPress }: CountryChipsProps) => (
  <ScrollView
    horizontal
    nestedScrollEnabled
    showsHorizontalScrollIndicator={false}
    keyboardShouldPersistTaps="handled"
    style={styles.row}
    contentContainerStyle={styles.chips}
  >
    {countries.map((country) => (
      <Chip key={country} label={country} selected={country === chosen} onPress={() => onPress(country)} />
    ))}
  </ScrollView>
);

const styles = StyleSheet.create({
  // To the edges of the card or sheet that it stands on.
  row: { flexGrow: 0, marginHorizontal: -space.l },
  chips: { gap: space.s, paddingHorizontal: space.l },
});
