/**
 * Checks how the API's address is chosen and how the server's addresses become absolute. BASE_URL
 * is worked out once, when its module is evaluated, so this sets the variable first and then takes
 * a fresh copy of the module in isolation.
 */
const load = (base: string) => {
  process.env.EXPO_PUBLIC_API_URL = base;
  let address!: typeof import('./address');
  jest.isolateModules(() => {
    address = jest.requireActual('./address');
  });
  return address;
};
afterEach(() => {
  delete process.env.EXPO_PUBLIC_API_URL;
});

it('is the setting, else where the page comes from', () => {
  expect(load('https://api.example/').BASE_URL).toBe('https://api.example');
  expect(load('').BASE_URL).toBe(window.location.origin);
});

it.each([
  [null, null],
  ['', null],
  ['/media/a.jpg', 'https://api.example/media/a.jpg'],
  ['media/a.jpg', 'https://api.example/media/a.jpg'],
  ['//cdn.example/a.jpg', 'https://cdn.example/a.jpg'],
  ['HTTP://api.example/a.jpg?from=http://b', 'https://api.example/a.jpg?from=http://b'],
])('makes %s absolute', (address, expected) => {
  // Both slashes at the end go first, so "/media/a.jpg" is joined with exactly one.
  expect(load('https://api.example//').getFullUrl(address)).toBe(expected);
});
