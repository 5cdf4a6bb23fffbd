/** @jest-environment node */
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';

import { testService, type TestService } from '../../testService';
import { runs } from '../running/records';
import { toCsv } from './csv';

let service: TestService;
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

test('puts all that is kept of somebody into tables, and says where they are', async () => {
  // Keeps the route's message out of the test output and records it for the check below.
  const log = jest.spyOn(console, 'log').mockImplementation(() => {});
  const ana = await service.askAs('ana');
  await ana('POST /api/notes/', { title: 'Breakfast', content: 'Oats, "the good ones",\nand a pear' });
  expect((await ana('POST /api/me/export/')).status).toBe(202);

  const mail = join(service.dataDir, 'mail');
  // The data folder is new, so the one entry in `mail` is this export.
  const [name = ''] = await readdir(mail);
  expect(log).toHaveBeenCalledWith(expect.stringContaining(join(mail, name)));
  log.mockRestore();
  const read = (file: string) => readFile(join(mail, name, file), 'utf8');

  // Quotes are doubled, and the bare line break stays inside its quoted cell.
  expect(await read('notes.csv')).toContain('Breakfast,"Oats, ""the good ones"",\nand a pear"\r\n');
  const lines = (await read('runs.csv')).trim().split('\r\n');
  // One line of heads and one for each run of Ana, who is person 1.
  expect(lines).toHaveLength(1 + service.data.table(runs).filter(({ personId }) => personId === 1).length);
  expect(await read('workouts.csv')).toMatch(/^\d{4}-\d\d-\d\d,[^,]+,Hip Thrust,1,\d+,\d+,yes\r$/m);
  expect(await read('weigh-ins.csv')).toMatch(/^\d{4}-\d\d-\d\d,6\d(\.\d)?\r$/m);
  expect(await read('meals.csv')).toMatch(/^\d{4}-\d\d-\d\d,07:20,breakfast,Oats with skyr and blueberries,48\d,3\d/m);
  expect(await read('nights.csv')).toMatch(/^\d{4}-\d\d-\d\d,\d+,\d+,[\d.]+\r$/m);
});

test('a table keeps what would end a cell', () => {
  // A single quote mark becomes four: doubled, then wrapped. Null gives an empty line, while 0
  // stays '0' and is not taken for empty.
  expect(toCsv(['Ä'], [['a,b'], ['"'], [null], [0]])).toBe('\uFEFFÄ\r\n"a,b"\r\n""""\r\n\r\n0\r\n');
});
