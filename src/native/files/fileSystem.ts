import type { FilePlace } from './place.types';

export const ROOT = 'device';

/** All browsers have `move`; TypeScript doesn't know it yet. */
interface MovableFile extends FileSystemFileHandle {
  move(folder: FileSystemDirectoryHandle, name: string): Promise<void>;
}

const isMissing = (error: unknown) => error instanceof DOMException && error.name === 'NotFoundError';
const isFolder = (error: unknown) => error instanceof DOMException && error.name === 'TypeMismatchError';

/** The folders that an address leads through, and the name at its end. */
function placeOf(uri: string): { path: string[]; name: string } {
  const { origin, pathname } = new URL(uri);
  const [root, ...path] = pathname.split('/').filter(Boolean).map(decodeURIComponent);
  const name = path.pop();
  if (origin !== location.origin || root !== ROOT || !name) throw new Error(`Not a file of this app: ${uri}`);
  return { path, name };
}

async function openFolder(path: string[], options?: FileSystemGetDirectoryOptions): Promise<FileSystemDirectoryHandle> {
  let folder = await navigator.storage.getDirectory();
  for (const [depth, name] of [ROOT, ...path].entries()) {
    // The outer two, such as "device/cache", always exist for the app.
    folder = await folder.getDirectoryHandle(name, depth < 2 ? { create: true } : options);
  }
  return folder;
}

async function openFile(uri: string): Promise<MovableFile> {
  const { path, name } = placeOf(uri);
  return (await (await openFolder(path)).getFileHandle(name)) as MovableFile;
}

export async function canWriteFiles(): Promise<boolean> {
  try {
    await navigator.storage.getDirectory();
    return 'createWritable' in FileSystemFileHandle.prototype;
  } catch {
    return false;
  }
}

/** The browser's own file system. */
export const fileSystem = {
  async info(uri) {
    try {
      return { exists: true, size: (await (await openFile(uri)).getFile()).size };
    } catch (error) {
      if (isFolder(error)) return { exists: true };
      if (isMissing(error)) return { exists: false };
      throw error;
    }
  },
  async makeFolder(uri) {
    const { path, name } = placeOf(uri);
    await openFolder([...path, name], { create: true });
  },
  async list(folder) {
    const { path, name } = placeOf(folder);
    const names: string[] = [];
    try {
      for await (const one of (await openFolder([...path, name])).keys()) names.push(one);
    } catch (error) {
      if (!isMissing(error)) throw error;
    }
    return names;
  },
  read: async (uri) => (await openFile(uri)).getFile(),
  async write(uri, content) {
    const { path, name } = placeOf(uri);
    const folder = await openFolder(path);
    const unfinished = await openFolder(['unfinished']);
    const file = (await unfinished.getFileHandle(crypto.randomUUID(), { create: true })) as MovableFile;
    try {
      await content.pipeTo(await file.createWritable());
      await file.move(folder, name);
    } catch (error) {
      await unfinished.removeEntry(file.name).catch(() => {});
      throw error;
    }
  },
  async move(from, to) {
    const { path, name } = placeOf(to);
    await (await openFile(from)).move(await openFolder(path), name);
  },
  async delete(uri) {
    const { path, name } = placeOf(uri);
    try {
      await (await openFolder(path)).removeEntry(name, { recursive: true });
    } catch (error) {
      if (!isMissing(error)) throw error;
    }
  },
} satisfies FilePlace;
