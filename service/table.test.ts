/** @jest-environment node */
import { defineTable, Table } from './table';

test('records are found by a field as it is now', () => {
  const key = defineTable<{ id: string; owner: string }>('things', String);
  const table = new Table(key, { nextId: 3, rows: [1, 2].map((id) => ({ id: `${id}`, owner: 'ana' })) }, () => {});
  const idsOf = (owner: string) => table.having('owner', owner).map(({ id }) => id);
  expect(idsOf('ana')).toEqual(['1', '2']);
  table.insert({ owner: 'ben' });
  table.insert({ owner: 'ana' });
  expect([idsOf('ana'), idsOf('ben')]).toEqual([['1', '2', '4'], ['3']]);
  table.update('2', { owner: 'ben' });
  table.remove('1');
  expect([idsOf('ana'), idsOf('ben')]).toEqual([['4'], ['2', '3']]);
});
