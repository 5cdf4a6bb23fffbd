import { Chip, ChipRow } from '@/shell/form';

import { capitalized } from '../../capitalized';

interface ChoiceChipsProps<Key> {
  choices: readonly { key: Key; label: string }[];
  isChosen(key: Key): boolean;
  onPress(key: Key): void;
}

export const ChoiceChips = <Key extends string | number>({ choices, isChosen, onPress }: ChoiceChipsProps<Key>) => (
  <ChipRow>
    {choices.map(({ key, label }) => (
      <Chip key={key} label={capitalized(label)} selected={isChosen(key)} onPress={() => onPress(key)} />
    ))}
  </ChipRow>
);
