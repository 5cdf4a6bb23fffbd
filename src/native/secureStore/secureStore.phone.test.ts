import { secureStore } from '.';

test("keeps a secret under a name that the phone's own store would refuse", async () => {
  await secureStore.set('e2ee:1/key', 'secret');
  expect(await secureStore.get('e2ee:1/key')).toBe('secret');
  await secureStore.delete('e2ee:1/key');
  expect(await secureStore.get('e2ee:1/key')).toBeNull();
});
