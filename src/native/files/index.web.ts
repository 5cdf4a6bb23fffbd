import { listenForLife } from '../listenForLife';
import { isFolder, isMissing, openFile, openFolder, placeOf, readFile, ROOT, type MovableFile } from './browserFiles';
import type { KeepBuild } from './keepBuild.types';
import { startServiceWorker } from './serviceWorker';
import type { Files } from './types';

/** A download from which nothing arrives for so long has ended. It would keep others waiting for their turn. */
const LONGEST_SILENCE_MS = 15_000;

/** Readers never see half a file: it is written elsewhere and then moved to its place. */
async function store(uri: string, write: (stream: FileSystemWritableFileStream) => Promise<void>): Promise<void> {
  const { path, name } = placeOf(uri);
  const folder = await openFolder(path);
  const unfinished = await openFolder(['unfinished']);
  const file = (await unfinished.getFileHandle(crypto.randomUUID(), { create: true })) as MovableFile;
  try {
    await write(await file.createWritable());
    await file.move(folder, name);
  } catch (error) {
    await unfinished.removeEntry(file.name).catch(() => {});
    throw error;
  }
}

export const files = {
  cacheFolder: `${location.origin}/${ROOT}/cache/`,
  documentsFolder: `${location.origin}/${ROOT}/documents/`,
  async ready() {
    await startServiceWorker();
  },
  async info(uri: string) {
    try {
      return { exists: true, size: (await readFile(uri)).size };
    } catch (error) {
      if (isFolder(error)) return { exists: true };
      if (isMissing(error)) return { exists: false };
      throw error;
    }
  },
  async makeFolder(uri: string) {
    const { path, name } = placeOf(uri);
    await openFolder([...path, name], { create: true });
  },
  async list(folder: string) {
    const { path, name } = placeOf(folder);
    try {
      return await Array.fromAsync((await openFolder([...path, name])).keys());
    } catch (error) {
      if (isMissing(error)) return [];
      throw error;
    }
  },
  async copy(from: string, to: string) {
    const content = await readFile(from);
    await store(to, (stream) => content.stream().pipeTo(stream));
  },
  async move(from: string, to: string) {
    const { path, name } = placeOf(to);
    await (await openFile(from)).move(await openFolder(path), name);
  },
  async delete(uri: string) {
    // What a picker gave lies in the page's memory.
    if (uri.startsWith('blob:')) return URL.revokeObjectURL(uri);
    const { path, name } = placeOf(uri);
    try {
      await (await openFolder(path)).removeEntry(name, { recursive: true });
    } catch (error) {
      if (!isMissing(error)) throw error;
    }
  },
  readText: async (uri: string) => (await readFile(uri)).text(),
  writeText: (uri: string, text: string) => store(uri, (stream) => new Blob([text]).stream().pipeTo(stream)),
  readBytes: async (uri: string) => new Uint8Array(await (await readFile(uri)).arrayBuffer()),
  writeBytes: (uri: string, bytes: Uint8Array) =>
    store(uri, (stream) => new Blob([bytes as BlobPart]).stream().pipeTo(stream)),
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
      await store(to, (stream) => (answer.body ? answer.body.pipeThrough(watched).pipeTo(stream) : stream.close()));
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
