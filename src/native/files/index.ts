import { File } from 'expo-file-system';
// Only this half of the library downloads an answer whatever its status, and reads what a picker gave.
import * as FileSystem from 'expo-file-system/legacy';

import type { KeepBuild } from './keepBuild.types';
import type { Files } from './types';

let lastNumber = 0;

/** Readers never see half a file: it is written beside its place and then moved there. */
async function store<Result>(uri: string, write: (aside: string) => Promise<Result>): Promise<Result> {
  const aside = `${uri}.${++lastNumber}.part`;
  try {
    const result = await write(aside);
    await FileSystem.moveAsync({ from: aside, to: uri });
    return result;
  } catch (error) {
    await FileSystem.deleteAsync(aside, { idempotent: true }).catch(() => {});
    throw error;
  }
}

export const files = {
  cacheFolder: FileSystem.cacheDirectory ?? '',
  documentsFolder: FileSystem.documentDirectory ?? '',
  async ready() {},
  async info(uri: string) {
    const found = await FileSystem.getInfoAsync(uri);
    return found.exists && !found.isDirectory ? { exists: true, size: found.size } : { exists: found.exists };
  },
  makeFolder: (uri: string) => FileSystem.makeDirectoryAsync(uri, { intermediates: true }),
  async list(folder: string) {
    const { exists } = await FileSystem.getInfoAsync(folder);
    return exists ? FileSystem.readDirectoryAsync(folder) : [];
  },
  copy: (from: string, to: string) => store(to, (aside) => FileSystem.copyAsync({ from, to: aside })),
  move: (from: string, to: string) => FileSystem.moveAsync({ from, to }),
  delete: (uri: string) => FileSystem.deleteAsync(uri, { idempotent: true }),
  readText: (uri: string) => FileSystem.readAsStringAsync(uri),
  writeText: (uri: string, text: string) => store(uri, (aside) => FileSystem.writeAsStringAsync(aside, text)),
  readBytes: (uri: string): Promise<Uint8Array> => new File(uri).bytes(),
  writeBytes: (uri: string, bytes: Uint8Array) => store(uri, async (aside) => new File(aside).write(bytes)),
  freeSpace: (): Promise<number | null> => FileSystem.getFreeDiskStorageAsync().catch(() => null),
  download: (url: string, to: string) =>
    store(to, async (aside) => {
      // Its `downloadAsync` never answers when the line breaks halfway.
      const download = FileSystem.createDownloadResumable(url, aside);
      try {
        const { status } = (await download.downloadAsync())!;
        return { status };
      } finally {
        // Otherwise it would go on listening for progress.
        void download.cancelAsync().catch(() => {});
      }
    }),
  downloadOtherwise: (url: string, to: string) =>
    store(to, async (aside) => void (await File.downloadFileAsync(url, new File(aside)))),
} satisfies Files;

// The whole app is on the phone already.
export const keepBuild: KeepBuild = async () => {};
