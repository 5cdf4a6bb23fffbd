/*
 * Checks that blocks of rows survive changes to the list around them. Rows are plain numbers,
 * newest first, and their text is their key, so `rows(100, 60)` runs from 100 down to 41 and is
 * parted into blocks of 16, 16 and 28.
 */
import { rowBlocks } from './rowBlocks';

const SIZE = 16;

const rows = (newest: number, count: number) => Array.from({ length: count }, (_, index) => newest - index);
const part = (data: number[], before = rowBlocks<number>([], String, [], SIZE)) =>
  rowBlocks(data, String, before, SIZE);

it('keeps the blocks that it had, whatever joins above and below', () => {
  const before = part(rows(100, 60));
  const after = part([...rows(103, 63), ...rows(40, 50)], before);
  expect(after.flatMap(({ items }) => items)).toEqual(rows(103, 113));
  // The newest one has grown.
  expect(after.slice(1, before.length)).toEqual(before.slice(1));
  // The very same object, not just an equal one.
  expect(after[1]).toBe(before[1]);
  expect(after[0]!.key).toBe(before[0]!.key);

  let grown = after;
  // One row joins at a time: at 33 rows the newest block is parted into 16 and 17.
  for (let newest = 104; newest < 200; newest++) grown = part([newest, ...grown.flatMap(({ items }) => items)], grown);
  expect(Math.max(...grown.map(({ items }) => items.length))).toBeLessThanOrEqual(2 * SIZE);
  expect(grown.slice(-after.length + 1)).toEqual(after.slice(1));
});

it('parts anew only around a row that went', () => {
  const before = part(rows(100, 80));
  // The oldest row of the second block, whose key ends that block. Without it, the 15 rows left
  // run on to the next known key and make one block of 31.
  const gone = Number(before[1]!.key);
  const after = part(
    rows(100, 80).filter((row) => row !== gone),
    before,
  );
  expect([after[0], after.at(-1)]).toEqual([before[0], before.at(-1)]);
  expect(after.flatMap(({ items }) => items)).toHaveLength(79);
});
