import { keyStoreName } from './names';

it('gives each name one of its own that the key store takes', () => {
  const names = [
    'accessToken',
    'push_id',
    'kavelInstallationId:v1',
    'kavelInstallationId_3a_v1',
    'a:b',
    'a_3a_b',
    'ä',
    '',
  ];
  // What a name is written as may itself be somebody's name.
  names.push(keyStoreName('a:b'));
  const stored = names.map(keyStoreName);
  expect(new Set(stored).size).toBe(names.length);
  for (const name of stored) expect(name).toMatch(/^[\w.-]+$/);
  expect(stored.slice(0, 2)).toEqual(['accessToken', 'push_id']);
});
