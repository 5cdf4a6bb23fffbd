/** @jest-environment node */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';

import { testService, type TestService } from '../../testService';
import { feedback } from './routes';

let service: TestService;
// All tests here share one service, so rows add up. The first test reads the first two rows and
// has to run before anything else is stored.
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

const portrait = join(__dirname, '../../demo/media/people/mia.jpg');

function form(message: string, screenshot?: Buffer): FormData {
  const body = new FormData();
  body.append('message', message);
  // The file name sent here points out of its folder. The name expected below has no room for a
  // slash, so it can't be the one that was sent.
  if (screenshot) body.append('screenshot', new Blob([new Uint8Array(screenshot)]), '../../feedback.jpg');
  return body;
}

test('keeps a message and its screenshot where nobody can load them', async () => {
  const ana = await service.askAs('ana');
  const picture = await readFile(portrait);
  expect((await ana('POST /api/feedback/', form('The map is upside down.'))).status).toBe(201);
  expect((await ana('POST /api/feedback/', form('', picture))).status).toBe(201);
  const [first, second] = service.data.table(feedback).all();
  expect(first).toMatchObject({ personId: 1, message: 'The map is upside down.', screenshot: null });
  expect(second!.screenshot).toMatch(/^[\w-]+\.jpg$/);
  expect(await readFile(join(service.dataDir, 'feedback', second!.screenshot!))).toEqual(picture);
  // The file is on disk, as just read, yet the media path doesn't serve it.
  expect((await ana(`GET /media/uploads/feedback/${second!.screenshot}`)).status).toBe(404);
});

// The blank is trimmed to nothing, and 1001 characters are one more than the message may have.
test.each([[' '], ['x'.repeat(1001)]])('refuses "%s" alone', async (message) => {
  const ana = await service.askAs('ana');
  expect((await ana('POST /api/feedback/', form(message))).status).toBe(400);
});
