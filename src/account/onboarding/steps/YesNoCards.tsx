/*
 * Draws a yes and a no card for a question that may stay open. The caller holds the value; it is
 * compared with true and false strictly, so that null selects neither card.
 */
import { OptionCard, OptionGroup } from '@/shell/form';

interface Answer {
  label: string;
  desc: string;
}

interface YesNoCardsProps {
  /** Null until it is answered. */
  value: boolean | null;
  onChange(value: boolean | null): void;
  yes: Answer;
  no: Answer;
}

/** Another press takes an answer back. */
export const YesNoCards = ({ value, onChange, yes, no }: YesNoCardsProps) => (
  <OptionGroup>
    <OptionCard {...yes} selected={value === true} onPress={() => onChange(value === true ? null : true)} />
    <OptionCard {...no} selected={value === false} onPress={() => onChange(value === false ? null : false)} />
  </OptionGroup>
);
