/*
 * Gives `deleteAt` one server answer per row and checks whether its promise resolves, which is how
 * callers learn that the thing is gone.
 */
import { server } from '@/native/http/fake';
import type { HttpAnswer } from '@/native/http/types';
import { json } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { deleteAt } from './deleteAt';

beforeEach(startOver);

// The two 404 rows differ in their body: the JSON one counts as the server's own word, the HTML
// page doesn't.
it.each<[string, HttpAnswer, boolean]>([
  ['the server has deleted it', { status: 204, body: '' }, true],
  ['the server had it no longer', json({ detail: 'Not found.' }, 404), true],
  ['the server keeps it', json({ detail: 'Not yours.' }, 403), false],
  ['the page of a gateway says 404', { status: 404, body: '<html>Not Found</html>' }, false],
])('knows whether something is gone when %s', async (_, answer, isGone) => {
  server.answer = () => answer;
  const result = deleteAt('/api/things/1/').then(
    () => true,
    () => false,
  );
  expect(await result).toBe(isGone);
});
