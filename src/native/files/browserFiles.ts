// Files lie in the browser's own file system, where public/sw.js finds them when a page asks for their addresses.
export const ROOT = 'device';

/** All browsers have `move`; TypeScript doesn't know it yet. */
export interface MovableFile extends FileSystemFileHandle {
  move(folder: FileSystemDirectoryHandle, name: string): Promise<void>;
}

export const isMissing = (error: unknown) => error instanceof DOMException && error.name === 'NotFoundError';
export const isFolder = (error: unknown) => error instanceof DOMException && error.name === 'TypeMismatchError';

/** The folders that an address leads through, and the name at its end. */
export function placeOf(uri: string): { path: string[]; name: string } {
  const { origin, pathname } = new URL(uri);
  const [root, ...path] = pathname.split('/').filter(Boolean).map(decodeURIComponent);
  const name = path.pop();
  if (origin !== location.origin || root !== ROOT || !name) throw new Error(`Not a file of this app: ${uri}`);
  return { path, name };
}

export async function openFolder(
  path: string[],
  options?: FileSystemGetDirectoryOptions,
): Promise<FileSystemDirectoryHandle> {
  let folder = await navigator.storage.getDirectory();
  for (const [depth, name] of [ROOT, ...path].entries()) {
    // The outer two, such as "device/cache", always exist for the app.
    folder = await folder.getDirectoryHandle(name, depth < 2 ? { create: true } : options);
  }
  return folder;
}

export async function openFile(uri: string): Promise<MovableFile> {
  const { path, name } = placeOf(uri);
  return (await (await openFolder(path)).getFileHandle(name)) as MovableFile;
}

/** The app's own files, and what a picker answered. Nothing is read before somebody needs it. */
export async function readFile(uri: string): Promise<Blob> {
  if (/^(blob|data):/.test(uri)) return (await fetch(uri)).blob();
  return (await openFile(uri)).getFile();
}
