import { keyValue } from './index';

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
