import { roundHalfUp } from '@/core/numbers';
import { readNumber, type NumberKind } from '@/shell/form/typedNumber';

export type UnitSystem = 'metric' | 'imperial';

export const unitSystemOf = (value: string): UnitSystem => (value === 'imperial' ? 'imperial' : 'metric');

/** At most one decimal. */
export function formatUnitValue(value: number): string {
  const rounded = roundHalfUp(value, 1);
  return Number.isInteger(rounded) ? String(rounded) : rounded.toFixed(1);
}

/** A measure that people see in their own units, and the profile keeps in metric ones. */
const measure = (imperialPerMetric: number, kinds: Record<UnitSystem, NumberKind>) => {
  const factorOf = (units: UnitSystem) => (units === 'imperial' ? imperialPerMetric : 1);
  return {
    /** What its field takes. */
    kinds,
    /** What a field shows for a metric value. */
    show: (metric: number, units: UnitSystem): string => formatUnitValue(metric * factorOf(units)),
    /** The metric value of what stands in a field. */
    read(text: string, units: UnitSystem): number | null {
      const { value: typed } = readNumber(text, kinds[units]);
      return typed === null ? null : typed / factorOf(units);
    },
    /** What a field shows once the units change. What is no number stays as it was typed. */
    convert(text: string, from: UnitSystem, to: UnitSystem): string {
      const { value: typed } = readNumber(text, kinds[from]);
      return typed === null || from === to ? text : formatUnitValue((typed / factorOf(from)) * factorOf(to));
    },
  };
};

/** Kilograms and pounds. */
export const weight = measure(2.2046226218, {
  metric: { min: 20, max: 400, unit: 'kg' },
  imperial: { min: 44, max: 882, unit: 'lb' },
});
/** Centimetres and inches. */
export const height = measure(0.3937007874, {
  metric: { min: 50, max: 272, unit: 'cm' },
  imperial: { min: 20, max: 107, unit: 'in' },
});

/** As the profile takes them. */
export const weightForProfile = (kg: number | null): string | null =>
  kg === null ? null : roundHalfUp(kg, 2).toFixed(2);
export const heightForProfile = (cm: number | null): number | null => (cm === null ? null : roundHalfUp(cm));
