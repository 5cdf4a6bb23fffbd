/*
 * Draws a group of cards, marks the one that equals `value` and reports the option pressed.
 */
import { OptionCard, OptionGroup } from '@/shell/form';

import type { Choice } from '../../widgets/ChoiceCards';

/**
 * Each option's `value` is also its React key, so no two may be equal. A `value` outside the
 * options selects none.
 */
interface OptionCardsProps<Value> {
  options: readonly Choice<Value>[];
  value: Value;
  onChange(value: Value): void;
}

/** One of a few that need a sentence each. */
export const OptionCards = <Value extends string | number>({ options, value, onChange }: OptionCardsProps<Value>) => (
  <OptionGroup>
    {options.map((option) => (
      <OptionCard
        key={option.value}
        label={option.label}
        desc={option.desc}
        selected={option.value === value}
        onPress={() => onChange(option.value)}
      />
    ))}
  </OptionGroup>
);
