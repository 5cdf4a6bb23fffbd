/** @jest-environment node */
import { defineTable, Table } from './table';

test('records are found by a field as it is now', () => {
  const key = defineTable<{ id: string; owner: string }>('things', String);
  // With `nextId` at 3, the first insert below gets '3' and the second '4'.
  const table = new Table(key, { nextId: 3, rows: [1, 2].map((id) => ({ id: `${id}`, owner: 'ana' })) }, () => {});
  const idsOf = (owner: string) => table.having('owner', owner).map(({ id }) => id);
  // The first question about `owner` builds the index for that field; the later changes have to
  // keep it right or drop it.
  expect(idsOf('ana')).toEqual(['1', '2']);
  table.insert({ owner: 'ben' });
  table.insert({ owner: 'ana' });
  expect([idsOf('ana'), idsOf('ben')]).toEqual([['1', '2', '4'], ['3']]);
  // A changed owner drops the whole index. The next question builds it again in the order of
  // insertion, so '2' comes before '3' although it joined ben later.
  table.update('2', { owner: 'ben' });
  table.remove('1');
  expect([idsOf('ana'), idsOf('ben')]).toEqual([['4'], ['2', '3']]);
});

test('the records of somebody are found by day, whatever becomes of them', () => {
  const key = defineTable<{ id: string; owner: string; date: string }>('things', String);
  const table = new Table(key, { nextId: 1, rows: [] }, () => {});
  const shown = (from?: string, to?: string) =>
    table.between('owner', 'ana', 'date', from, to).map(({ date, id }) => `${date} ${id}`);
  expect(shown()).toEqual([]);
  for (const date of ['05', '03', '04', '03', '06']) table.insert({ owner: 'ana', date });
  table.insert({ owner: 'ben', date: '04' });
  // Records 2 and 4 share a date and keep their order of insertion, since the sort is stable.
  expect(shown()).toEqual(['03 2', '03 4', '04 3', '05 1', '06 5']);
  // Two records lie before '04' and four up to and including '05', so the answer is `slice(2, 4)`.
  expect(shown('04', '05')).toEqual(['04 3', '05 1']);

  table.insert({ owner: 'ana', date: '03' });
  table.update('1', { date: '02' });
  table.update('6', { owner: 'ana' });
  table.remove('4');
  expect(shown()).toEqual(['02 1', '03 2', '03 7', '04 3', '04 6', '06 5']);
});

test('a list stays as it was given, and is the same one until something in it changes', () => {
  const key = defineTable<{ id: string; owner: string }>('things', String);
  const table = new Table(key, { nextId: 1, rows: [] }, () => {});
  const anas = () => table.having('owner', 'ana');
  table.insert({ owner: 'ana' });
  // An update without changes counts as one too: `update` readies the record's group for change
  // whatever it is given.
  for (const change of [() => table.insert({ owner: 'ana' }), () => table.update('1', {}), () => table.remove('1')]) {
    const given = anas();
    const before = [...given];
    // This touches ben's group only, so ana's list must stay the very same array, which `once`
    // uses as its key.
    table.insert({ owner: 'ben' });
    expect(anas()).toBe(given);
    change();
    // Both arrays hold the same record objects, so this checks which records are listed and in
    // what order, not their fields.
    expect(given).toEqual(before);
    expect(anas()).not.toBe(given);
  }
});
