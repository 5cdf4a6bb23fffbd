import type { FilePlace } from './place.types';

const CACHE = 'device-files';

async function openCache(): Promise<Cache> {
  try {
    return await caches.open(CACHE);
  } catch (cause) {
    throw new Error('This window saves no files. Open the app in another window or browser.', { cause });
  }
}

const find = async (uri: string) => (await openCache()).match(uri);

/** What lies at an address, or in the folder there. */
async function findAll(cache: Cache, uri: string): Promise<Request[]> {
  const { href } = new URL(uri);
  const folder = href.replace(/\/?$/, '/');
  return (await cache.keys()).filter(({ url }) => url === href || url.startsWith(folder));
}

/** For browsers that have no file system, or can't write to it. */
export const fileCache = {
  async info(uri) {
    const kept = await find(uri);
    return kept ? { exists: true, size: Number(kept.headers.get('content-length')) } : { exists: false };
  },
  // Its files have whole addresses.
  async makeFolder() {},
  async list(folder) {
    const { href } = new URL(folder);
    const kept = await findAll(await openCache(), folder);
    return [...new Set(kept.map(({ url }) => decodeURIComponent(url.slice(href.length).split('/')[0]!)))];
  },
  async read(uri) {
    const kept = await find(uri);
    if (!kept) throw new Error(`Not on this device: ${uri}`);
    return kept.blob();
  },
  async write(uri, content) {
    const file = await new Response(content).blob();
    const cache = await openCache();
    // Otherwise one would have to read a file to learn how large it is.
    await cache.put(uri, new Response(file, { headers: { 'content-length': String(file.size) } }));
  },
  async move(from, to) {
    const cache = await openCache();
    await cache.put(to, (await cache.match(from))!);
    await cache.delete(from);
  },
  async delete(uri) {
    const cache = await openCache();
    for (const request of await findAll(cache, uri)) await cache.delete(request);
  },
} satisfies FilePlace;
