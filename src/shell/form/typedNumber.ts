/** What a field takes. */
export interface NumberKind {
  /** Only whole numbers make sense, so that "1,200" is twelve hundred. */
  whole?: boolean;
  /** Thousands are usual and thousandths unheard of, as with calories: "1,200" is twelve hundred, "300,5" still 300.5. */
  large?: boolean;
  /** Three decimals are usual, as with kilometres: "5,125" is a little more than five. */
  toThousandths?: boolean;
  /** The least and the most that anybody means. */
  min?: number;
  max?: number;
  /** Said with the limits, and taken behind the number: "80 kg". */
  unit?: string;
}

export interface TypedNumber {
  /** Null for an empty field, and where there is a problem. */
  value: number | null;
  /** Why the text can't be taken, as a sentence for beside the field; otherwise empty. */
  problem: string;
}

const DECIMAL = /^(\d+[.,]?\d*|[.,]\d+)$/;
/** "1,200", "1.200.000", "1 200", "1'200" */
const GROUPS_OF_THREE = /^\d{1,3}([.,'’\s]\d{3})+$/;
/** In a field for decimals, as some write twelve hundred and others 1.2. */
const TWO_MEANINGS = /^[1-9]\d{0,2},\d{3}$/;

function numberIn(text: string, { whole, large, toThousandths }: NumberKind): number | string {
  if ((whole || large) && GROUPS_OF_THREE.test(text)) return Number(text.replace(/\D/g, ''));
  if (whole) {
    return DECIMAL.test(text) && Number.isInteger(Number(text.replace(',', '.')))
      ? Number(text.replace(',', '.'))
      : 'Enter a whole number.';
  }
  const plain = /^\d{1,3}(['’\s]\d{3})+([.,]\d*)?$/.test(text) ? text.replace(/['’\s]/g, '') : text;
  if (!DECIMAL.test(plain)) return 'Enter a number, such as 62.5.';
  if (TWO_MEANINGS.test(plain) && !toThousandths) {
    return `Write ${plain.replace(',', '')} or ${Number(plain.replace(',', '.'))}.`;
  }
  return Number(plain.replace(',', '.'));
}

/**
 * The one way to read a number that somebody has typed, by whatever keyboard: "62,5" and "62.5" are the same. What is
 * no such number, or beyond the limits, is never guessed at.
 */
export function readNumber(typed: string, kind: NumberKind = {}): TypedNumber {
  const { min = 0, max = Number.MAX_SAFE_INTEGER, unit = '' } = kind;
  const text = typed.trim();
  if (text === '') return { value: null, problem: '' };
  const hasUnit = unit !== '' && text.toLowerCase().endsWith(unit.toLowerCase());
  const number = numberIn(hasUnit ? text.slice(0, -unit.length).trim() : text, kind);
  if (typeof number === 'string') return { value: null, problem: number };
  const write = (limit: number) => `${String(limit).replace(/\B(?=(\d{3})+$)/g, ',')}${unit ? ` ${unit}` : ''}`;
  if (number > max) return { value: null, problem: `Enter at most ${write(max)}.` };
  if (number < min) return { value: null, problem: `Enter at least ${write(min)}.` };
  return { value: number, problem: '' };
}

/** Of several fields, the first that can't be taken, with its name before what is wrong. Empty when all can. */
export function numberProblem(fields: readonly (readonly [name: string, typed: string, kind?: NumberKind])[]): string {
  for (const [name, typed, kind] of fields) {
    const { problem } = readNumber(typed, kind);
    if (problem) return `${name}: ${problem}`;
  }
  return '';
}

/** For the field itself: the keypad that has what is needed, and room for how people write. */
export const numberInput = ({ whole }: NumberKind) =>
  ({ keyboardType: whole ? 'number-pad' : 'decimal-pad', autoComplete: 'off', maxLength: 12 }) as const;
