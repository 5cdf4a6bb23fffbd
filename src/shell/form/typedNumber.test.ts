/*
 * Pins down how typed text becomes a number or a sentence about what is wrong. Most of it is one
 * table of text, kind of field and expected outcome, since the same text can mean different
 * things: "1,200" is 1200 in a whole field, 1.2 to thousandths and refused in grams.
 */
import { numberProblem, readNumber, type NumberKind } from './typedNumber';

const grams: NumberKind = { min: 0.1, max: 10_000, unit: 'g' };
const whole: NumberKind = { whole: true, max: 20_000 };

// "62,5 kg" fails because the unit "g" is cut off first and "62,5 k" is left. "0,125" passes where
// "1,200" doesn't, as no group of thousands starts with a zero. "400,000" is asked about before
// the limit is looked at.
test.each<[string, NumberKind, number | string]>([
  ['62,5', grams, 62.5],
  [' 62.5 ', grams, 62.5],
  [',5', grams, 0.5],
  ['62,5 G', grams, 62.5],
  ['62,5 kg', grams, 'Enter a number, such as 62.5.'],
  ['7.', grams, 7],
  ['1 200', grams, 1200],
  ['1,200', grams, 'Write 1200 or 1.2.'],
  ['1,200', { toThousandths: true }, 1.2],
  ['0,125', grams, 0.125],
  ['7.5.1', grams, 'Enter a number, such as 62.5.'],
  ['abc', grams, 'Enter a number, such as 62.5.'],
  ['5e3', grams, 'Enter a number, such as 62.5.'],
  ['-3', grams, 'Enter a number, such as 62.5.'],
  ['400000', grams, 'Enter at most 10,000 g.'],
  ['400,000', grams, 'Write 400000 or 400.'],
  ['0', grams, 'Enter at least 0.1 g.'],
  ['1,200', whole, 1200],
  ['1.200', whole, 1200],
  ["12'000", whole, 12_000],
  ['30.0', whole, 30],
  ['12,5', whole, 'Enter a whole number.'],
  ['1,200', { large: true }, 1200],
  ['300,5', { large: true }, 300.5],
  ['1,20', whole, 'Enter a whole number.'],
  ['1,200,000', whole, 'Enter at most 20,000.'],
])('"%s" in a field for %p is %p', (typed, kind, expected) => {
  const { value, problem } = readNumber(typed, kind);
  // One column serves both outcomes: an empty problem falls through to the value.
  expect(problem || value).toBe(expected);
  // Holds for this table because no row is blank; a blank field has neither value nor problem.
  expect(value === null).toBe(problem !== '');
});

test('an empty field is no mistake, and the first of several mistakes is named', () => {
  expect(readNumber('  ', grams)).toEqual({ value: null, problem: '' });
  expect(
    numberProblem([
      ['Fat', ''],
      ['Protein', 'x'],
      ['Carbs', 'y'],
    ]),
  ).toMatch(/^Protein: Enter a number/);
  expect(numberProblem([['Fat', '3,4', grams]])).toBe('');
});
