import { files } from '@/native/files';

const remove = (uri: string) => files.delete(uri).catch(() => {});

function messageOf(error: unknown): string {
  if (error instanceof Error && error.message) return error.message;
  return JSON.stringify(error) ?? String(error);
}

/** Nobody hears how much of an answer has come on this way, so all of it has a limit. */
const FETCH_LIMIT_MS = 120_000;

/** The answer goes through the app's memory, so this way comes last. */
async function fetchFile(address: string, destination: string, label: string): Promise<void> {
  const stopping = new AbortController();
  const timer = setTimeout(() => stopping.abort(), FETCH_LIMIT_MS);
  const readAll = async () => {
    const answer = await fetch(address, { signal: stopping.signal });
    if (!answer.ok) throw new Error(`${label} fetch HTTP ${answer.status}`);
    return new Uint8Array(await answer.arrayBuffer());
  };
  const bytes = await readAll().finally(() => clearTimeout(timer));
  if (bytes.length === 0) throw new Error(`${label} fetch returned an empty body`);
  await files.makeFolder(destination.slice(0, destination.lastIndexOf('/') + 1));
  await files.writeBytes(destination, bytes);
}

/** Stores what lies at a remote address and gives its size in bytes. Some devices fail in one way and not in another. */
export async function downloadCacheFile(
  address: string,
  destination: string,
  label = 'Cache download',
): Promise<number> {
  const ways = {
    async legacy() {
      const { status } = await files.download(address, destination);
      if (status < 200 || status > 299) throw new Error(`${label} HTTP ${status}`);
    },
    modern: () => files.downloadOtherwise(address, destination),
    fetch: () => fetchFile(address, destination, label),
  };
  const reasons: string[] = [];
  await remove(destination);
  for (const [name, download] of Object.entries(ways)) {
    try {
      await download();
      const { size } = await files.info(destination);
      if (size) return size;
      throw new Error(`${label} produced an empty file`);
    } catch (error) {
      reasons.push(`${name}: ${messageOf(error)}`);
      await remove(destination);
    }
  }
  throw new Error(`${label} failed (${reasons.join(' | ')})`);
}
