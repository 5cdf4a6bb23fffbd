/*
 * Draws a row of chips and keeps no state of its own: the caller says through isChosen which chips
 * are selected, and a press only reports the key. One chip or several may therefore be selected at
 * once, as the caller decides.
 */
import { View } from 'react-native';

import { Chip, ChipRow } from '@/shell/form';

import { capitalized } from '../../capitalized';

interface ChoiceChipsProps<Key> {
  /** What is chosen here, where the same choices stand on the page twice. */
  name?: string;
  choices: readonly { key: Key; label: string }[];
  isChosen(key: Key): boolean;
  onPress(key: Key): void;
}

export const ChoiceChips = <Key extends string | number>({
  name,
  choices,
  isChosen,
  onPress,
}: ChoiceChipsProps<Key>) => (
  <View role={name ? 'group' : undefined} aria-label={name}>
    <ChipRow>
      {choices.map(({ key, label }) => (
        <Chip key={key} label={capitalized(label)} selected={isChosen(key)} onPress={() => onPress(key)} />
      ))}
    </ChipRow>
  </View>
);
