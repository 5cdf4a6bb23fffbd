import { listenForLife } from '../listenForLife';
import { findPlaces, isInMemory, placeWith, readFile } from './browserFiles';
import { ROOT } from './fileSystem';
import type { KeepBuild } from './keepBuild.types';
import { startServiceWorker } from './serviceWorker';
import type { Files } from './types';

/** A download from which nothing arrives for so long has ended. It would keep others waiting for their turn. */
const LONGEST_SILENCE_MS = 15_000;

async function write(uri: string, content: ReadableStream<Uint8Array<ArrayBuffer>>): Promise<void> {
  const [place] = await findPlaces();
  await place!.write(uri, content);
}

export const files = {
  cacheFolder: `${location.origin}/${ROOT}/cache/`,
  documentsFolder: `${location.origin}/${ROOT}/documents/`,
  async ready() {
    await startServiceWorker();
  },
  async info(uri: string) {
    if (!isInMemory(uri)) return (await placeWith(uri)).info(uri);
    return readFile(uri).then(
      ({ size }) => ({ exists: true, size }),
      () => ({ exists: false }),
    );
  },
  async makeFolder(uri: string) {
    const [place] = await findPlaces();
    await place!.makeFolder(uri);
  },
  async list(folder: string) {
    const places = await findPlaces();
    return (await Promise.all(places.map((place) => place.list(folder)))).flat();
  },
  copy: async (from: string, to: string) => write(to, (await readFile(from)).stream()),
  move: async (from: string, to: string) => (await placeWith(from)).move(from, to),
  async delete(uri: string) {
    if (isInMemory(uri)) return URL.revokeObjectURL(uri);
    await Promise.all((await findPlaces()).map((place) => place.delete(uri)));
  },
  readText: async (uri: string) => (await readFile(uri)).text(),
  writeText: (uri: string, text: string) => write(uri, new Blob([text]).stream()),
  readBytes: async (uri: string) => new Uint8Array(await (await readFile(uri)).arrayBuffer()),
  writeBytes: (uri: string, bytes: Uint8Array) => write(uri, new Blob([bytes as BlobPart]).stream()),
  // A browser only tells how much it grants this site, which has nothing to do with how full the device is.
  freeSpace: async (): Promise<number | null> => null,
  async download(url: string, to: string) {
    const stopping = new AbortController();
    const life = listenForLife(LONGEST_SILENCE_MS, () => stopping.abort());
    const watched = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
      transform(part, controller) {
        life.hear();
        controller.enqueue(part);
      },
    });
    life.hear();
    try {
      const answer = await fetch(url, { signal: stopping.signal });
      await write(to, (answer.body ?? new Blob().stream()).pipeThrough(watched));
      return { status: answer.status };
    } finally {
      life.stop();
    }
  },
  async downloadOtherwise() {
    throw new Error('A browser has only one way to download');
  },
} satisfies Files;

export const keepBuild: KeepBuild = async () => {
  try {
    const worker = await startServiceWorker();
    // These tell the worker which build the page runs, which may be an older one than the newest.
    const scripts = [...document.scripts].map(({ src }) => src).filter((src) => src.startsWith(location.origin));
    worker.postMessage({ type: 'keep-build', scripts });
  } catch (error) {
    console.warn('The app is not kept for use without reception', error);
  }
};
