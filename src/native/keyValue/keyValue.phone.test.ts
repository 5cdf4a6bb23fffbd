import { sqlite } from '../sqlite';
import { keyValue } from './index';

it('takes over what an earlier version has kept, and leaves nothing of it behind', async () => {
  const former = await sqlite.open('../../databases/RKStorage');
  await former.exec(`
    CREATE TABLE catalystLocalStorage (key TEXT PRIMARY KEY, value TEXT NOT NULL);
    INSERT INTO catalystLocalStorage VALUES ('app_settings_v1', '{"a":"ä ''1''"}'), ('empty', '');
  `);
  expect(await keyValue.getItem('app_settings_v1')).toBe(`{"a":"ä '1'"}`);
  expect(await keyValue.getItem('empty')).toBe('');
  expect(await former.all('SELECT name FROM sqlite_master')).toEqual([]);
  await keyValue.removeItems(['app_settings_v1', 'empty']);
});

it('keeps each text under its own name, however much there is', async () => {
  const large = 'ä'.repeat(3_000_000);
  await keyValue.setItem('run:1', 'old');
  await Promise.all([keyValue.setItem('run:1', large), keyValue.setItem('run:12', 'b'), keyValue.setItem('ru', 'c')]);
  keyValue.setItemAtOnce("it's 100%_", 'd');
  expect(await keyValue.getItem('run:1')).toBe(large);
  expect(await keyValue.getItem("it's 100%_")).toBe('d');
  expect(await keyValue.getItem('run:')).toBeNull();
  expect(await keyValue.listNames('run:')).toEqual(['run:1', 'run:12']);

  await keyValue.removeItems(['run:1', 'missing', "it's 100%_"]);
  await keyValue.removeItem('ru');
  expect(await keyValue.listNames('')).toEqual(['run:12']);
});
