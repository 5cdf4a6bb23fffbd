/** @jest-environment node */
import type { Files } from './types';

/** The browser's, as far as files need it. */
function newCache() {
  const kept = new Map<string, Response>();
  const addressOf = (request: string | Request) => new URL(typeof request === 'string' ? request : request.url).href;
  return {
    keys: async () => Array.from(kept.keys(), (url) => ({ url }) as Request),
    match: async (request: string) => kept.get(addressOf(request))?.clone(),
    put: async (request: string, answer: Response) => void kept.set(addressOf(request), answer),
    delete: async (request: Request) => kept.delete(addressOf(request)),
  };
}

it('keeps files and folders apart by their whole names, in a browser without a file system', async () => {
  const cache = newCache();
  Object.assign(globalThis, {
    location: { origin: 'http://kavel.test' },
    caches: { open: async () => cache },
  });
  const { files }: { files: Files } = jest.requireActual('./index.web');
  const folder = `${files.documentsFolder}posts/`;
  const photo = `${folder}local:1/größte Höhe.jpg`;

  await files.writeText(photo, 'photo');
  await files.writeText(`${folder}local:12/a.jpg`, 'another');
  await files.copy(photo, `${folder}b.jpg.part`);
  await files.move(`${folder}b.jpg.part`, `${folder}b.jpg`);
  expect(await files.info(photo)).toEqual({ exists: true, size: 5 });
  expect(await files.list(`${folder}local:1/`)).toEqual(['größte Höhe.jpg']);
  expect((await files.list(folder)).sort()).toEqual(['b.jpg', 'local:1', 'local:12']);

  await files.delete(`${folder}local:1`);
  expect(await files.info(photo)).toEqual({ exists: false });
  expect((await files.list(folder)).sort()).toEqual(['b.jpg', 'local:12']);
  expect(await files.readText(`${folder}b.jpg`)).toBe('photo');
});
