import { files } from '@/native/files';
import { downloads, storedFiles } from '@/native/files/fake';

import { downloadCacheFile } from './download';

const address = 'https://h.test/a.jpg';
const place = `${files.cacheFolder}a/b.tmp`;
const answerFetch = (status: number, body: string) => {
  globalThis.fetch = jest.fn(async () => ({
    ok: status === 200,
    status,
    arrayBuffer: async () => new TextEncoder().encode(body).buffer,
  })) as unknown as typeof fetch;
};

beforeEach(async () => {
  storedFiles.clear();
  downloads.clear();
  await files.makeFolder(`${files.cacheFolder}a/`);
});

it('takes the first way that brings something', async () => {
  answerFetch(200, 'picture');
  downloads.set(address, { body: 'film' });
  expect(await downloadCacheFile(address, place)).toBe(4);
  expect(fetch).not.toHaveBeenCalled();

  downloads.set(address, { body: '' });
  expect(await downloadCacheFile(address, place)).toBe(7);
  expect(await files.readText(place)).toBe('picture');
});

it('says for each way why it failed, and leaves nothing', async () => {
  answerFetch(200, '');
  downloads.set(address, { status: 404, body: 'Not found' });
  await expect(downloadCacheFile(address, place, 'Picture')).rejects.toThrow(
    'Picture failed (legacy: Picture HTTP 404 | modern: Answered with 404 | fetch: Picture fetch returned an empty body)',
  );
  answerFetch(403, 'no');
  await expect(downloadCacheFile(address, place)).rejects.toThrow('fetch: Cache download fetch HTTP 403)');
  expect(storedFiles.size).toBe(0);
});
