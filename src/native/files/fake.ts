// Takes the facility's place in all unit tests.
import type { KeepBuild } from './keepBuild.types';
import type { Files } from './types';

/** What is on the device: file contents by address, and the addresses of folders, each ending in "/". */
export const storedFiles = new Map<string, Uint8Array>();
export const storedFolders = new Set<string>();

export interface FakeAnswer {
  status?: number;
  body: string | Uint8Array;
}
/** What `download` finds, by address. Other addresses reject as they do without reception. */
export const downloads = new Map<string, FakeAnswer>();
/** Set `onWrite` to make every change of files and folders reject with it; `space` is what `freeSpace` gives. */
export const device: { onWrite?: Error; space: number | null } = { space: null };

const cacheFolder = 'file:///cache/';
const documentsFolder = 'file:///documents/';
const asFolder = (uri: string) => (uri.endsWith('/') ? uri : `${uri}/`);
const parentOf = (uri: string) => uri.slice(0, uri.replace(/\/$/, '').lastIndexOf('/') + 1);
const isFolder = (uri: string) => [cacheFolder, documentsFolder].includes(uri) || storedFolders.has(uri);

function read(uri: string): Uint8Array {
  const bytes = storedFiles.get(uri);
  if (!bytes) throw new Error(`No such file: ${uri}`);
  return bytes;
}

function write(uri: string, content: string | Uint8Array): void {
  if (device.onWrite) throw device.onWrite;
  if (!isFolder(parentOf(uri))) throw new Error(`No such folder: ${parentOf(uri)}`);
  storedFiles.set(uri, typeof content === 'string' ? new TextEncoder().encode(content) : content);
}

export const files = {
  cacheFolder,
  documentsFolder,
  async ready() {},
  async info(uri: string) {
    const bytes = storedFiles.get(uri);
    return bytes ? { exists: true, size: bytes.length } : { exists: isFolder(asFolder(uri)) };
  },
  async makeFolder(uri: string) {
    if (device.onWrite) throw device.onWrite;
    for (let folder = asFolder(uri); !isFolder(folder); folder = parentOf(folder)) storedFolders.add(folder);
  },
  async list(folder: string) {
    const start = asFolder(folder);
    const inside = [...storedFiles.keys(), ...storedFolders].filter((uri) => uri !== start && uri.startsWith(start));
    return [...new Set(inside.map((uri) => uri.slice(start.length).split('/')[0]!))];
  },
  copy: async (from: string, to: string) => write(to, read(from)),
  async move(from: string, to: string) {
    write(to, read(from));
    storedFiles.delete(from);
  },
  async delete(uri: string) {
    if (device.onWrite) throw device.onWrite;
    for (const known of [storedFiles, storedFolders]) {
      for (const key of known.keys()) if (key === uri || key.startsWith(asFolder(uri))) known.delete(key);
    }
  },
  readText: async (uri: string) => new TextDecoder().decode(read(uri)),
  writeText: async (uri: string, text: string) => write(uri, text),
  readBytes: async (uri: string) => read(uri),
  writeBytes: async (uri: string, bytes: Uint8Array) => write(uri, bytes),
  freeSpace: async () => device.space,
  async download(url: string, to: string) {
    const answer = downloads.get(url);
    if (!answer) throw new Error('Network request failed');
    write(to, answer.body);
    return { status: answer.status ?? 200 };
  },
  async downloadOtherwise(url: string, to: string) {
    const { status } = await files.download(url, to);
    if (status !== 200) throw new Error(`Answered with ${status}`);
  },
} satisfies Files;

export const keepBuild: KeepBuild = async () => {};
