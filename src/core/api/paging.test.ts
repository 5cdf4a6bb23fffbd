/*
 * Checks the readers of list answers on bare lists, pages and values that are neither, then the
 * next page's address in a copy of the module loaded with an https server.
 */
import { extractCount, extractNext, extractResults } from './paging';

it.each([
  { answer: [1, 2], results: [1, 2], next: null, count: 2, orElse: 9 },
  {
    answer: { results: [1], next: 'https://x/?page=2', count: 40 },
    results: [1],
    next: 'https://x/?page=2',
    count: 40,
    orElse: 40,
  },
  { answer: { results: [1], next: '', count: '12' }, results: [1], next: null, count: 12, orElse: 12 },
  { answer: { results: [1], next: 2, count: null }, results: [1], next: null, count: 0, orElse: 0 },
  { answer: { results: [1, 2], count: -1 }, results: [1, 2], next: null, count: 2, orElse: 9 },
  { answer: { results: null }, results: [], next: null, count: 0, orElse: 9 },
  { answer: null, results: [], next: null, count: 0, orElse: 9 },
  { answer: 'an error page', results: [], next: null, count: 0, orElse: 9 },
])('reads the list answer $answer', ({ answer, results, next, count, orElse }) => {
  expect(extractResults(answer)).toEqual(results);
  expect(extractNext(answer)).toBe(next);
  expect(extractCount(answer)).toBe(count);
  // The 9 steps in only where the count isn't a number or is below 0: null turns into 0 and stays,
  // while -1 and a bare list give 9.
  expect(extractCount(answer, 9)).toBe(orElse);
});

it('asks for the next page where the server is reached, also when that calls itself "http:"', () => {
  process.env.EXPO_PUBLIC_API_URL = 'https://api.example';
  // The module imports its base address as a constant, so the variable is set before a fresh copy
  // loads.
  jest.isolateModules(() => {
    const paging: typeof import('./paging') = jest.requireActual('./paging');
    expect(paging.extractNext({ next: 'http://api.example/?page=2' })).toBe('https://api.example/?page=2');
  });
  delete process.env.EXPO_PUBLIC_API_URL;
});
