import { execFileSync } from 'node:child_process';

import { addDaysIso } from './localDate';

it.each([
  ['2024-02-28', 1, '2024-02-29'],
  ['2023-02-28', 1, '2023-03-01'],
  ['2024-03-01', -1, '2024-02-29'],
  ['2023-12-31', 1, '2024-01-01'],
  ['2024-01-01', -1, '2023-12-31'],
  ['2024-01-01', 366, '2025-01-01'],
  ['2024-3-5', 0, '2024-03-05'],
])('%s and %i days is %s', (day, days, result) => expect(addDaysIso(day, days)).toBe(result));

it('follows the zone the phone is set to', () => {
  // Only a process of its own takes another time zone.
  const inZone = (zone: string, expressions: string[]): unknown => {
    const program = `
      const { addDaysIso, localDateOf, localToday } = require('./localDate.ts');
      const RealDate = Date;
      globalThis.Date = class extends RealDate {
        constructor(...parts) { super(...(parts.length ? parts : ['2024-06-30T22:10:00Z'])); }
      };
      console.log(JSON.stringify([${expressions.join()}]));`;
    const env = { ...process.env, TZ: zone };
    return JSON.parse(
      execFileSync('node', ['--require', 'tsx/cjs', '-e', program], { env, cwd: __dirname }).toString(),
    );
  };
  const dates = [
    'localToday()',
    `localDateOf('2024-03-10T23:30:00Z')`,
    `localDateOf('2024-03-10T23:30:00')`,
    // The nights in which Central Europe changes its clocks.
    `addDaysIso('2024-03-30', 1)`,
    `addDaysIso('2024-10-27', -1)`,
  ];
  expect(inZone('Europe/Berlin', dates)).toEqual([
    '2024-07-01',
    '2024-03-11',
    '2024-03-10',
    '2024-03-31',
    '2024-10-26',
  ]);
  expect(inZone('America/New_York', dates)).toEqual([
    '2024-06-30',
    '2024-03-10',
    '2024-03-10',
    '2024-03-31',
    '2024-10-26',
  ]);
});
