import { keyValue } from './index.web';

/** What the browser's database holds. A full device changes nothing in it. */
const mockStored = new Map<string, string>();
let mockIsFull = false;

jest.mock('../indexedDb', () => {
  const transaction = () => ({
    commit() {},
    objectStore: () => ({
      get: (name: string) => mockStored.get(name),
      put: (value: string, name: string) => !mockIsFull && mockStored.set(name, value),
      add: () => ({}),
      delete: (name: string) => !mockIsFull && mockStored.delete(name),
    }),
  });
  return {
    answerOf: async (answer: unknown) => answer,
    async endOf() {
      if (mockIsFull) throw new Error('The device is full');
    },
    namedValues: (_: string, prepare: (db: object) => Promise<void>) => ({
      async open() {
        await prepare({ transaction });
        return { transaction };
      },
    }),
  };
});

it('finds on a full device what a closing page has written last, and everything else', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  await keyValue.setItem('draft', 'Windy');
  await keyValue.setItem('settings', 'dark');
  keyValue.setItemAtOnce('draft', 'Windy along the lake');
  mockIsFull = true;
  expect(await keyValue.getItem('draft')).toBe('Windy along the lake');
  expect(await keyValue.getItem('settings')).toBe('dark');
  // The next page, once there is room.
  mockIsFull = false;
  await keyValue.getItem('settings');
  expect([mockStored.get('draft'), localStorage.length]).toEqual(['Windy along the lake', 0]);
});

it('reads the newest text also where the last one had no room beside an earlier one', async () => {
  keyValue.setItemAtOnce('draft', 'Windy');
  jest.spyOn(Storage.prototype, 'setItem').mockImplementationOnce(() => {
    throw new Error('The quota has been exceeded');
  });
  keyValue.setItemAtOnce('draft', 'Windy along the lake');
  expect(await keyValue.getItem('draft')).toBe('Windy along the lake');
});
