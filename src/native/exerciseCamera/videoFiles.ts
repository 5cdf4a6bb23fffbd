import { files } from '@/native/files';

const FOLDER = `${files.documentsFolder}exercise-videos/`;
/** Whoever uploads a video deletes it then. What a closed page left behind stays so long, and so does a failed upload. */
const KEEP_MS = 30 * 24 * 60 * 60 * 1000;

const endings: Record<string, string> = {
  'image/gif': 'gif',
  'image/jpeg': 'jpg',
  'video/mp4': 'mp4',
  'video/webm': 'webm',
};

/** Stores what belongs together under one new name, which begins with the time, and gives the addresses in order. */
export async function storeTogether(...contents: Blob[]): Promise<string[]> {
  await files.makeFolder(FOLDER);
  await deleteForgotten().catch((error: unknown) => console.warn('Old videos stay on the device', error));
  const name = `${Date.now()}-${crypto.randomUUID()}`;
  return Promise.all(contents.map((content) => store(content, `${FOLDER}${name}.${endings[content.type]}`)));
}

async function deleteForgotten(): Promise<void> {
  const isOld = (name: string) => Date.now() - parseInt(name, 10) > KEEP_MS;
  const names = await files.list(FOLDER);
  await Promise.all(names.filter(isOld).map((name) => files.delete(`${FOLDER}${name}`)));
}

async function store(content: Blob, uri: string): Promise<string> {
  const address = URL.createObjectURL(content);
  try {
    await files.copy(address, uri);
    return uri;
  } catch (error) {
    if (error instanceof DOMException && error.name === 'QuotaExceededError') {
      throw new Error('There is not enough space left on this device for the video.');
    }
    throw error;
  } finally {
    URL.revokeObjectURL(address);
  }
}

/** Reads the app's own files and what a picker gave. */
export async function readVideo(uri: string): Promise<Blob> {
  const answer = await fetch(uri).catch(() => undefined);
  if (!answer?.ok) throw new Error('The video is not on this device any more.');
  return answer.blob();
}
