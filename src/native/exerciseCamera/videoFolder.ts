import { files } from '@/native/files';

import { randomBytes } from '../random';

const FOLDER = `${files.documentsFolder}exercise-videos/`;
/** Whoever uploads a video deletes it then. What a closed app left behind stays so long, and so does a failed upload. */
const KEEP_MS = 30 * 24 * 60 * 60 * 1000;

/** Gives a new address, without its ending, for files that belong together. Its name begins with the time. */
export async function findVideoPlace(): Promise<string> {
  await files.makeFolder(FOLDER);
  await deleteForgotten().catch((error: unknown) => console.warn('Old videos stay on the device', error));
  return `${FOLDER}${Date.now()}-${randomBytes(8).join('')}`;
}

async function deleteForgotten(): Promise<void> {
  const isOld = (name: string) => Date.now() - parseInt(name, 10) > KEEP_MS;
  const names = await files.list(FOLDER);
  await Promise.all(names.filter(isOld).map((name) => files.delete(`${FOLDER}${name}`)));
}
